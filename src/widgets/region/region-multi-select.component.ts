/*
 * Loads the stages under construction and lets the user check several of them, alone or all at
 * once, with a search over them. `regions` is the full list and `found` the part that the search
 * shows; both hold the same objects, so a mark set in one is seen in the other. `filter` must run
 * after each change of the list or the text. Both buttons answer through the same output and leave
 * it to the parent to take the panel away.
 */
import { SlicePipe } from '@angular/common';
import { Component, EventEmitter, Output, inject, type OnInit } from '@angular/core';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '../form/choice-mark.component';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';

/**
 * The mark lives on the loaded record, so it outlasts a new search.
 */
interface CheckedRegion extends Region {
  checked?: boolean;
}

/** A panel that picks several of the site's stages under construction. Fills the height that it is given. */
@Component({
  selector: 'region-multi-select',
  imports: [ChoiceMark, LoadState, MoreRows, SlicePipe, VelmorSearchbarComponent],
  template: `
    <div class="sheet-bar">
      <button (click)="selectCancel()">取消</button>
      <button [disabled]="!stages.hasAnswer" (click)="selectOK()">确定</button>
    </div>
    <velmor-searchbar (outPut)="personSch = $event; filter(); more.restart()"></velmor-searchbar>
    <div class="rows">
      @if (stages.hasAnswer) {
        <button class="row" [disabled]="!found.length" (click)="all()">
          <span class="text">全选</span>
          <choice-mark [checked]="found.length > 0 && isAll()" [several]="true" />
        </button>
        @for (region of found | slice: 0 : more.shown; track region.id) {
          <button class="row" [class.selected]="region.checked" (click)="region.checked = !region.checked">
            <span class="text">
              {{ region.name }}
              @if (region.fullName && region.fullName !== region.name) {
                <small>{{ region.fullName }}</small>
              }
            </span>
            <choice-mark [checked]="region.checked" [several]="true" />
          </button>
        }
      }
      <more-rows #more [of]="found.length"></more-rows>
      <load-state [of]="stages" [isEmpty]="!found.length" />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--surface);
    }
    .rows {
      flex: 1;
      overflow-y: auto;
    }
  `,
})
export class RegionMultiSelectPage implements OnInit {
  /** Nothing when the user cancels. */
  @Output() readonly selectComplelted = new EventEmitter<{ regions: Region[] } | undefined>();

  regions: CheckedRegion[] = [];
  personSch = '';
  /** What the search shows. */
  found: CheckedRegion[] = [];

  private readonly api = inject(Api);
  private readonly pinyin = inject(PinyinService);

  readonly stages = loader(() =>
    this.api.regions
      .query(Velmor.enterpriseId, undefined, RegionType.Stage, undefined, ProjectStatus.UnderConstruction)
      .pipe(
        tap((regions) => {
          // The list has to be stored before `filter` runs, which reads it from the field.
          this.regions = regions;
          this.filter();
        }),
      ),
  );

  ngOnInit(): void {
    this.stages.load();
  }

  filter(): void {
    // Without a search text each stage is found. Otherwise its own name or its full name has to
    // match.
    const isFound = (text?: string) => !this.personSch || this.pinyin.matches(text, this.personSch);
    this.found = this.regions.filter(({ name, fullName }) => isFound(name) || isFound(fullName));
  }

  /**
   * True as well when nothing is found, which is why the template also asks for `found.length`
   * before it shows the mark.
   */
  isAll(): boolean {
    return this.found.every(({ checked }) => checked);
  }

  /** Only what the search shows; the others keep their marks. */
  all(): void {
    // Taken before the loop, which changes it. If the search shows two of ten stages and one is
    // checked, both become checked and the other eight stay as they are.
    const isChecked = !this.isAll();
    for (const region of this.found) region.checked = isChecked;
  }

  /** Starts empty the next time; after a cancel the marks stay. */
  selectOK(): void {
    // Goes through `regions`, not `found`, so checked stages that the search hides belong to the
    // answer.
    this.selectComplelted.emit({ regions: this.regions.filter(({ checked }) => checked) });
    // Follows the emit, because the answer is picked by these marks. The answer is an array of its
    // own and keeps its members, but they are the same objects: a listener that looks at `checked`
    // later finds false.
    for (const region of this.regions) region.checked = false;
  }

  /**
   * `undefined` tells a cancel from a confirmed empty choice, which arrives as an empty `regions`
   * array.
   */
  selectCancel(): void {
    this.selectComplelted.emit(undefined);
  }
}
