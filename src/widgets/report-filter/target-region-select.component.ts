import { Component, EventEmitter, Input, Output, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { textTail } from '../display/text-tail';
import { EmptyState } from '../loading/empty-state.component';
import { loader } from '../loading/loader';
import type { SelectCtrl, TreeSelection } from '../tree/select-ctrl';
import { SelectTreeComponent } from '../tree/select-tree.component';
import { FilterTrees } from './filter-trees';
import { LoadedTree } from './loaded-tree.component';
import { panelVariants, sumOfIds, type BusinessType, type PanelVariant } from './panel-variants';
import { RateRangeFields, rangeCaption, type RateRange } from './rate-range-fields.component';
import { copyOf, getFullName, type FilterPaths } from './selection-path';

export interface PanelResult extends Pick<FilterPaths, 'region' | 'targets'>, RateRange {
  /** The chosen businesses as a bit set, null for none. Only from a panel that offers some. */
  types?: number | null;
}

const Tab = { None: -1, Regions: 0, Libraries: 1, Types: 2, Rates: 3 } as const;

/** Of all tabs together, in Latin letters. */
const BAR_WIDTH = 34;

/** The panel by which a report picks places, libraries (分项) and, in some variants, businesses or pass rates. */
@Component({
  selector: 'sort-popover',
  imports: [EmptyState, IonButton, IonIcon, LoadedTree, RateRangeFields, SelectTreeComponent],
  template: `
    <div class="nav-tabs">
      @for (tab of tabs; track $index) {
        <button [class.active]="selectedIndex === $index" (click)="select($index)">
          {{ tab.caption() || tab.label }}
          <ion-icon name="qv-triangle-down" />
        </button>
      }
    </div>
    @switch (selectedIndex === Tab.None ? Tab.None : tabs[selectedIndex].kind) {
      @case (Tab.Regions) {
        <loaded-tree [of]="regions" [ctrl]="trees.regionsCtrl" [(selected)]="regionsSelected" />
      }
      @case (Tab.Libraries) {
        <loaded-tree [of]="libraries" [ctrl]="trees.targetsCtrl" [(selected)]="targetsSelected" />
      }
      @case (Tab.Types) {
        @if (!types.length) {
          <empty-state />
        }
        <select-tree [nodes]="types" [ctrl]="typeCtrl" [(selected)]="typesSelected" />
      }
      @case (Tab.Rates) {
        <rate-range-fields [(range)]="range" />
      }
    }
    @if (selectedIndex !== Tab.None) {
      <div class="bottom-bar">
        <ion-button fill="outline" (click)="selectCancel()">取消</ion-button>
        <ion-button (click)="selectOK()">确定</ion-button>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--surface);
    }
    .nav-tabs {
      flex: none;
    }
    .nav-tabs button {
      flex: 1 1 0;
      padding-inline: 2px;
      font-size: 15px;
    }
    ion-icon {
      flex: none;
    }
  `,
})
export class TargetRegionSelectComponent implements OnInit {
  @Input() variant: keyof typeof panelVariants = 'SortPopoverComponent';
  /** The open tab. With -1 the panel is closed at first and after each answer, and a tap on a tab opens it. */
  @Input() selectedIndex: number = Tab.Regions;
  /** The business of the libraries, unless they follow the chosen ones. */
  @Input() typeId = 1;
  /** The places begin with the projects, not with the enterprises. */
  @Input() isRegion = false;
  /** Nothing when the user cancels. */
  @Output() readonly selectComplelted = new EventEmitter<PanelResult | undefined>();

  readonly trees = new FilterTrees(inject(Api));
  readonly regions = loader(() => (this.isRegion ? this.trees.projects() : this.trees.regions()), []);
  readonly libraries = loader(() => this.trees.libraries(this.librariesOf), []);
  readonly typeCtrl: SelectCtrl = { isMultiple: () => true, canSelect: () => true };
  types: BusinessType[] = [];

  regionsSelected: TreeSelection = [];
  targetsSelected: TreeSelection = [];
  typesSelected: TreeSelection<BusinessType> = [];
  range: RateRange = {};

  protected readonly Tab = Tab;
  protected tabs: { kind: number; label: string; caption: () => string }[] = [];

  private rules: PanelVariant = {};
  private isDialog = true;
  private librariesOf?: number;
  /** The three selections as they were last confirmed. */
  private confirmed: (TreeSelection | undefined)[] = [];
  private confirmedRange: RateRange = {};

  ngOnInit(): void {
    this.isDialog = this.selectedIndex !== Tab.None;
    this.rules = panelVariants[this.variant]();
    const { types, asksForRates } = this.rules;
    this.types = types?.list ?? [];
    this.tabs = [
      { kind: Tab.Regions, label: '部位选择', caption: () => this.caption(this.regionsSelected) },
      !asksForRates && { kind: Tab.Libraries, label: '分项', caption: () => this.caption(this.targetsSelected) },
      types && { kind: Tab.Types, label: types.label, caption: () => this.caption(this.typesSelected) },
      asksForRates && { kind: Tab.Rates, label: '合格率', caption: () => rangeCaption(this.range) },
    ].filter((tab) => !!tab);
    this.librariesOf = this.rules.typeId ?? this.typeId;
    this.regions.load();
    if (!asksForRates) this.libraries.load();
  }

  select(index: number): void {
    if (index === this.selectedIndex) return;
    if (this.rules.typeId !== undefined) this.followTypes(this.tabs[index].kind, this.rules.typeId);
    this.selectedIndex = index;
  }

  selectOK(): void {
    this.confirmed = [this.regionsSelected, this.targetsSelected, this.typesSelected].map(copyOf);
    this.confirmedRange = this.range;
    const pathOf = (selected: TreeSelection) => copyOf(selected) ?? (this.rules.answersEmptyPaths ? [] : undefined);
    this.answer({
      region: pathOf(this.regionsSelected),
      targets: pathOf(this.targetsSelected),
      ...(this.rules.types && { types: sumOfIds(this.typesSelected[0]) || null }),
      ...this.range,
    });
  }

  /** Back to what the report shows. */
  selectCancel(): void {
    this.restore();
    this.answer(undefined);
  }

  /** For the host that drops its filter. */
  clear(): void {
    this.confirmed = [];
    this.confirmedRange = {};
    this.restore();
  }

  /** As much of the name as a tab has room for: a place is told by its end. */
  private caption(path: TreeSelection): string {
    return textTail(getFullName(path), BAR_WIDTH / this.tabs.length);
  }

  /** No choice of libraries survives a change of the businesses. */
  private followTypes(tab: number, allTypes: number): void {
    const wanted = sumOfIds(this.typesSelected[0]) || allTypes;
    const asksAgain = tab === Tab.Libraries && (!!this.typesSelected.length || wanted !== this.librariesOf);
    if (tab === Tab.Types || asksAgain) this.targetsSelected = [];
    if (!asksAgain) return;
    this.librariesOf = wanted;
    this.libraries.reload();
  }

  private restore(): void {
    const [regions, targets, types] = this.confirmed.map((path) => path && copyOf(path));
    this.regionsSelected = regions ?? [];
    this.targetsSelected = targets ?? [];
    this.typesSelected = types ?? [];
    this.range = this.confirmedRange;
    // A new first column closes the columns that the draft had opened.
    this.regions.value = [...this.regions.value];
    this.libraries.value = [...this.libraries.value];
  }

  private answer(result: PanelResult | undefined): void {
    this.selectComplelted.emit(result);
    this.selectedIndex = this.isDialog ? Tab.Regions : Tab.None;
  }
}
