import { SlicePipe } from '@angular/common';
import {
  Component,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  Output,
  ViewChild,
  afterNextRender,
  inject,
  type OnChanges,
  type OnInit,
} from '@angular/core';
import { map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { typesBelow } from '@app/api/region-ids';
import { RegionType, STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '../form/choice-mark.component';
import { notLoaded } from '../loading/not-loaded';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';

/** A company or a region. */
export interface RegionNode {
  id: string;
  name: string;
  /** The names of all that it lies in, and its own. */
  fullName?: string;
  /** None for a company. */
  regionType?: number;
  children?: RegionNode[];
  property?: string | number;
  flags?: number;
}

export interface RegionChoice {
  region: RegionNode[];
  /** The full name of each region. */
  regionPath: string[];
}

/** Picks regions of one level of the enterprise's tree, from as many branches as the user likes. */
@Component({
  selector: 'region-tree-select',
  imports: [ChoiceMark, LoadState, MoreRows, SlicePipe],
  template: `
    <div class="sheet-bar">
      <button (click)="onSelectPosition()">取消选择</button>
      <button [disabled]="!tree.hasAnswer || !(multi.length || hadChoice)" (click)="onRegionOK()">确认选择</button>
    </div>
    <load-state [of]="tree" [isEmpty]="!regions.length" />
    <div #columns class="columns">
      @for (column of regions; track column; let position = $index) {
        <div [class.last]="position > 0 && $last">
          @for (node of column | slice: 0 : more.shown; track $index) {
            <div class="row" [class.selected]="path[position] === node">
              <button class="text" (click)="onClickSection(position, node)">{{ node.name }}</button>
              @if (position === level - 1) {
                <button class="mark" [attr.aria-label]="'选择' + node.name" (click)="toggle(node)">
                  <choice-mark [checked]="isChosen(node)" [several]="true" />
                </button>
              }
            </div>
          } @empty {
            <div class="row disabled">暂无数据</div>
          }
          <more-rows #more [of]="column.length" />
        </div>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--surface);
    }
    .last {
      flex-basis: 55%;
    }
    .columns .row {
      gap: 0;
      padding: 0;
    }
    .text {
      min-height: var(--row);
      padding: 10px 12px;
      text-align: start;
    }
    .disabled {
      justify-content: center;
    }
    .mark {
      display: flex;
      min-height: var(--row);
      align-items: center;
      padding: 10px 12px;
    }
  `,
})
export class RegionTreeSelectComponent implements OnInit, OnChanges {
  /** The level to pick from, counted from the companies. */
  @Input() indexLevel: number = Velmor.config.get('library:select:level') ?? 1;
  /** A new value reads the tree anew, as a new level does. */
  @Input() sections?: unknown;
  /** Nothing when the user cancels. */
  @Output() readonly selectComplelted = new EventEmitter<RegionChoice | undefined>();

  /** The open columns. */
  regions: RegionNode[][] = [];
  /** The tapped node of each column. */
  path: RegionNode[] = [];
  /** In the order in which they were ticked. */
  multi: RegionNode[] = [];

  /** Regions were ticked at opening, so none is an answer too. */
  protected hadChoice = false;

  @ViewChild('columns') private readonly columns!: ElementRef<HTMLElement>;
  private readonly api = inject(Api);
  private readonly injector = inject(Injector);
  /** The companies stand in two columns. */
  private hasRegionalCompanies = false;
  /** Answers that arrive after a newer tap are dropped. */
  private taps = 0;

  readonly tree = loader(() =>
    listOf(this.api.enterprises.query(Velmor.enterpriseId, '', '', true)).pipe(
      tap((enterprises) => this.show(enterprises)),
    ),
  );

  ngOnInit(): void {
    if (this.tree.state === 'idle') this.load();
  }

  ngOnChanges(): void {
    this.load();
  }

  /** The column to pick from, counted from 1. */
  get level(): number {
    return this.indexLevel + Number(this.hasRegionalCompanies);
  }

  /** Shows the regions that the page holds as ticked; what it has removed doesn't return. */
  regionInit(list: RegionNode[]): void {
    this.multi = [...list];
    this.hadChoice = !!list.length;
  }

  isChosen({ id }: RegionNode): boolean {
    return this.multi.some((region) => region.id === id);
  }

  toggle(node: RegionNode): void {
    if (this.isChosen(node)) {
      this.multi = this.multi.filter(({ id }) => id !== node.id);
      return;
    }
    const parents = this.path.slice(0, this.level - 1);
    node.fullName = [...parents, node].map(({ name }) => name).join('');
    this.multi = [...this.multi, node];
  }

  onClickSection(position: number, node: RegionNode): void {
    const tap = ++this.taps;
    this.regions.length = position + 1;
    this.path = [...this.path.slice(0, position), node];
    this.childrenOf(node).subscribe({
      next: (children) => {
        if (tap !== this.taps) return;
        this.regions.push(children);
        afterNextRender(() => this.columns.nativeElement.scrollTo({ left: this.columns.nativeElement.scrollWidth }), {
          injector: this.injector,
        });
      },
      error: notLoaded(),
    });
  }

  onRegionOK(): void {
    this.selectComplelted.emit({
      region: [...this.multi],
      regionPath: this.multi.map(({ fullName, name }) => fullName ?? name),
    });
  }

  onSelectPosition(): void {
    this.selectComplelted.emit(undefined);
  }

  private load(): void {
    this.taps++;
    this.multi = [];
    this.hadChoice = false;
    this.path = [];
    this.regions = [];
    this.tree.load();
  }

  private show(enterprises: RegionNode[]): void {
    const [top] = enterprises;
    const companies = enterprises.length === 1 && top.children?.length ? top.children : enterprises;
    this.hasRegionalCompanies = !!companies[0]?.children?.length;
    if (companies.length) this.regions = [companies];
  }

  /** What was loaded stays with its node. */
  private childrenOf(node: RegionNode): Observable<RegionNode[]> {
    const hidesPublic = !Velmor.config.get('measure:select:public');
    const types = node.regionType! & STAGE_WORKS ? RegionType.Room : typesBelow(node.regionType);
    const children: Observable<RegionNode[]> = node.children?.length
      ? of(node.children)
      : listOf(this.api.regions.query(Velmor.enterpriseId, node.id, types)).pipe(
          tap((regions) => (node.children = regions)),
        );
    return children.pipe(
      map((regions) => regions.filter(({ property, flags }) => !(hidesPublic && property && flags === 1))),
    );
  }
}
