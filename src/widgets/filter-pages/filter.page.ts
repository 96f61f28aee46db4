/*
 * Lets the user choose targets, result states and, where offered, parties, and answers the three
 * as one new selection. ngOnInit turns the opener's choice into checked flags on rows that belong
 * to this page, goto replaces the targets, and selParam reads all of them. Result states are bits:
 * a row on the screen may join two codes, while the answer splits them into the single ones again.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '../page-header.component';
import type { ShownTarget } from './problem-targets.page';
import { TickList, type Tickable } from './tick-list.component';

/** Whose measured results a drawing shows, which of them, and for which targets. */
export type DisplaySelection = (
  | { type: 'role'; val: { typeId: number }[] }
  | { type: 'state'; val: { status: number }[] }
  | { type: 'measure'; val: ShownTarget[] }
)[];

/**
 * Stands beside the PointResult codes in one bit set, so it must not share a bit with them, or one
 * tick would answer two results.
 */
const REPAIRED = 8;

/** These codes are the filter's own, not the role types. */
const parties = [
  { id: 1, name: '施工', typeId: 1, icon: 'qv-circle' },
  { id: 2, name: '监理', typeId: 2, icon: 'qv-square' },
  { id: 3, name: '项目', typeId: 4, icon: 'qv-rhombus' },
  { id: 4, name: '公司', typeId: 8, icon: 'qv-pentagon' },
  { id: 5, name: '区域', typeId: 16, icon: 'qv-hexagon' },
  { id: 6, name: '集团', typeId: 32, icon: 'qv-triangle' },
];

/** Each `status` is a bit. */
const results = [
  { id: 1, name: '合格', status: PointResult.Pass, color: 'var(--green)' },
  { id: 2, name: '不合格', status: PointResult.Fail, color: '#c99700' },
  { id: 3, name: '爆点', status: PointResult.Burst, color: 'var(--red)' },
  { id: 4, name: '已修复', status: REPAIRED, color: 'var(--blue)' },
];

/** Of problems, which are red at once. */
const failure = { ...results[1], status: PointResult.Fail | PointResult.Burst, color: 'var(--red)' };
/**
 * Both this list and failure pick from results by position, so reordering results means changing
 * them too.
 */
const resultsOfProblems = [results[0], failure, results[3]];

/** A modal that answers a new `DisplaySelection`. The opener's own is never changed. */
@Component({
  selector: 'filter-page',
  imports: [IonButton, IonContent, IonFooter, PageHeader, TickList],
  template: `
    <page-header title="筛选" />
    <ion-content>
      <div class="list">
        <button class="field arrow" (click)="goto()">
          <span>指标</span>
          <span [class.placeholder]="!targets.length">
            {{ targets.length ? '已选' + targets.length + '项' : '请选择' }}
          </span>
        </button>
      </div>
      <div class="sub-title">测量结果</div>
      <tick-list class="red" [items]="state" [hasAll]="true" />
      @if (offersParties) {
        <div class="sub-title">检查方</div>
        <tick-list class="red" [items]="role" />
      }
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="selParam()">确定</ion-button></ion-footer>
  `,
})
export default class FilterPage implements OnInit {
  filterData?: DisplaySelection;
  /** The targets on offer. */
  libraries?: ShownTarget[];
  /** False where the opener has another way to choose them. */
  offersParties = true;
  /** False where 爆点 count as 不合格. */
  tellsBursts = true;

  /**
   * Copies, as the ticks would otherwise stay in the shared constant after the page is closed.
   */
  readonly role = parties.map((party) => ({ ...party, checked: false }));
  state: (Tickable & { status: number })[] = [];
  targets: ShownTarget[] = [];

  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    const offered = this.tellsBursts ? results : resultsOfProblems;
    this.state = offered.map((result) => ({ ...result, icon: 'qv-circle', checked: false }));
    // A kind that is absent leaves its defaults. Parties are compared loosely, so "4" matches 4. A
    // result is ticked if it shares a bit with one of the given codes: 4 ticks the joined 不合格 row,
    // since 4 & 6 is not 0.
    for (const { type, val } of this.filterData ?? []) {
      // This is the opener's array and not a copy, so it may be replaced, as goto does, but never
      // changed in place.
      if (type === 'measure') this.targets = val;
      else if (type === 'role')
        for (const party of this.role) party.checked = val.some(({ typeId }) => typeId == party.typeId);
      else for (const result of this.state) result.checked = val.some(({ status }) => status & result.status);
    }
  }

  /** Lets the user choose the targets. */
  goto(): void {
    // The modal looks for the targets chosen so far in the first entry of selIndexs, hence the
    // wrapping.
    this.nav
      .modal(() => import('./problem-targets.page'), { selIndexs: [{ val: this.targets }], libraries: this.libraries })
      .subscribe((targets: ShownTarget[]) => (this.targets = targets));
  }

  /** Confirms. */
  selParam(): void {
    // Collects the bits of the ticked rows. Filtering results by them, not state, splits the
    // joined row: 6 is answered as the two entries 2 and 4.
    const codes = this.state.reduce((sum, { status, checked }) => sum | (checked ? status : 0), 0);
    // All three kinds are answered, with an empty val where nothing is ticked. Parties that the
    // opener ticked are kept even when their block is hidden.
    this.nav.close([
      { type: 'role', val: this.role.filter(({ checked }) => checked) },
      { type: 'state', val: results.filter(({ status }) => status & codes) },
      { type: 'measure', val: this.targets },
    ] satisfies DisplaySelection);
  }
}
