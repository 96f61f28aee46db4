/*
 * Edits a copy of the filter values and answers with one filter object. What was chosen last time
 * comes in through `selecteds` and is spread over the scopes, the chips and the date draft when
 * the page starts. The controls then change those parts, and `confirm` reads them back into an
 * answer with the same keys, so that it can come in again as `selecteds`. The projects are not
 * handled here but come from the base class as `projects`.
 */
import { Component, inject } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import { DateDraft } from '@app/widgets/dates/date-draft';
import { lastDays } from '@app/widgets/dates/date-range';
import type { ClosedStateResult } from '@app/widgets/filter-pages/closed-state-filter.page';
import { PushedFilter } from '@app/widgets/filter-pages/pushed-filter';
import { Scope } from '@app/widgets/filter/scope';
import { ScopeScreenComponent } from '@app/widgets/filter/scope-screen.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import { FilterDates } from '@app/widgets/report-filter/filter-dates.component';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { ProjectFilter } from '@app/widgets/report-filter/project-filter.component';
import { TreeChipsComponent, type TreeChip } from '@app/widgets/tree/tree-chips.component';
import type { TreeFilter } from '@app/widgets/tree/tree-select-screen.component';

export interface SelfExamFilter extends ClosedStateResult {
  /** `InspectionResult` as text; empty for all. */
  passStatus?: string;
  /** Who checked, by their user ids. */
  persons?: TreeChip[];
}

/** Narrows the self-inspections by their results, projects, checkers and dates. */
@Component({
  selector: 'self-exam-fliter',
  imports: [FilterDates, FilterFrame, ProjectFilter, ScopeScreenComponent, TreeChipsComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <scope-screen [data]="result" />
      <scope-screen [data]="isClosed" />
      <project-filter [data]="regionList" />
      <div class="sub-title">检查人</div>
      <div class="list">
        <button class="row arrow" (click)="choosePersons()"><span class="text">选择人员</span></button>
      </div>
      <tree-chips [chips]="persons" (remove)="removePerson($event)" />
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
    </filter-frame>
  `,
})
export default class SelfExamFilterComponent extends PushedFilter<SelfExamFilter> {
  readonly regionList: TreeFilter = { title: '项目', label: '项目选择', list: [] };
  readonly result = new Scope('检查结果', [
    ['', '全部'],
    ['4', '有问题'],
    ['2', '无问题'],
    ['1', '无此项'],
  ]);
  /**
   * The ids combine like bits: 1 for open and 2 for closed give 1 | 2 = 3 for all.
   */
  readonly isClosed = new Scope('是否闭合', [
    ['3', '全部'],
    ['1', '未闭合'],
    ['2', '已闭合'],
  ]);
  /**
   * Three presets, of 7, 30 and 90 days. Editing a date by hand sets `dateType` to null in the
   * template, since the range then no longer follows from a preset.
   */
  readonly dates = new DateDraft([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  persons: TreeChip[] = [];

  private readonly navigator = inject(Navigator);

  override ngOnInit(): void {
    super.ngOnInit();
    // `selecteds` may be missing; each name is then undefined and `persons` an empty list.
    const { fd, td, dateType, ysjg, passStatus, persons = [] } = this.selecteds ?? {};
    // Undefined values are assigned too, so a filter without dates also clears those the draft
    // began with.
    Object.assign(this.dates, { fromDate: fd, toDate: td, dateType });
    this.isClosed.choose(ysjg);
    this.result.choose(passStatus);
    this.persons = persons;
  }

  /** Adds to those chosen before. */
  choosePersons(): void {
    openPicker(this.navigator, 'NameSearchComponent', {}).subscribe((picked: SelectableItem[]) => {
      // The account number is the id where there is one, otherwise the item's own id. It is made
      // text because ids are compared with `===`: an account number 7 becomes '7'.
      const chips = picked.map(({ id, accountNumber, name }) => ({ id: String(accountNumber ?? id), name }));
      // The picker isn't told who is chosen already, so known ids are dropped here: with 3 and 5
      // chosen, picking 5 and 8 leaves 3, 5 and 8.
      this.persons = [...this.persons, ...chips.filter(({ id }) => !this.persons.some((known) => known.id === id))];
    });
  }

  removePerson(person: TreeChip): void {
    // Compares the objects, not their ids, so the chip must be the one from the list. Filtering
    // makes a new array and leaves the one received in `selecteds` as it was.
    this.persons = this.persons.filter((one) => one !== person);
  }

  override reset(): void {
    super.reset();
    this.isClosed.choose();
    this.result.choose();
    this.persons = [];
    this.dates.selectTime(1);
  }

  confirm(): void {
    const { fromDate, toDate, dateType } = this.dates;
    // Null dates turn into undefined, which is how the optional `fd` and `td` say that there is
    // none.
    this.answer({
      ysjg: this.isClosed.chosen.id,
      passStatus: this.result.chosen.id,
      xm: this.projects,
      persons: this.persons,
      fd: fromDate ?? undefined,
      td: toDate ?? undefined,
      dateType,
    });
  }
}
