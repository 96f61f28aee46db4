/*
 * Binds each group of filter options to a handler that changes the shared `ProblemFilter` at once.
 * Library and unit are picked on a further page that gets the same object. Confirming therefore
 * only announces the filter by the event "filtersss" and closes, while clearing copies the cached
 * state back over it.
 */
import { Component, inject } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { FilterOptions } from './filter-options.component';
import type { FilterOption, ProblemFilter } from './problem-filter';

/** Edits the filter of a stage's problems in place: a choice holds however the page is left. */
@Component({
  selector: 'problem-record-filter',
  imports: [CodeNamePipe, FilterFrame, FilterOptions],
  template: `
    <filter-frame (cleared)="clearFilter()" (confirm)="close()">
      @if (filter.batchTypes.length) {
        <div class="sub-title">业务类型</div>
        <div class="chips">
          @for (code of filter.batchTypes; track code) {
            <button
              class="chip"
              [class.selected]="hasBatchType(code)"
              [attr.aria-pressed]="hasBatchType(code)"
              (click)="changeBatchType(code)"
            >
              {{ (code | codeName: 1) || '其它' }}
            </button>
          }
        </div>
      }
      <div class="list">
        <button class="field arrow" (click)="libiaryClick()">
          <span>检查项</span>
          <span [class.placeholder]="!filter.library">{{ filter.library || '全部' }}</span>
        </button>
        <button class="field arrow" (click)="unitClick()">
          <span>责任单位</span>
          <span [class.placeholder]="!filter.unit">{{ filter.unit || '全部' }}</span>
        </button>
      </div>
      <filter-options name="创建时间" [options]="filter.times" (tapped)="timesChange($event, true)" />
      @if (!ownersOpinion) {
        <filter-options name="问题级别" [options]="filter.problemLevel" (tapped)="problemLevelChange($event, true)" />
      }
      <filter-options name="提出方" [options]="filter.roles" (tapped)="rolesSelect($event)" />
      @if (!ownersOpinion) {
        <filter-options name="整改到期时间筛选" [options]="filter.zgTimes" (tapped)="zgTimesChange($event, true)" />
      }
    </filter-frame>
  `,
})
export default class ProblemRecordFilterPage {
  /**
   * Must remain the same object throughout, since the list and the picker page hold it too.
   */
  filter!: ProblemFilter;
  /** As it was when the problems were loaded. */
  filterCache!: ProblemFilter;

  /** The problems are the opinions of home owners, which are sorted by neither level nor deadline. */
  readonly ownersOpinion = !!Velmor.config.get('ownersOpinion');
  private readonly nav = inject(Navigator);

  /**
   * Each business is a bit: with 129 switched on, 128 is shown as chosen and 256 is not.
   */
  hasBatchType(code: number): boolean {
    return (this.filter.batchType & code) === code;
  }

  /** The libraries and units on offer change with it. */
  changeBatchType(code: number): void {
    // Exclusive or flips the one bit: 129 becomes 1, and a second tap makes it 129 again.
    this.filter.batchType ^= code;
    // A name picked earlier might not occur in the businesses now on and would then hide every
    // problem.
    this.filter.library = this.filter.unit = null;
  }

  /** Asks for the library. */
  libiaryClick(): void {
    this.pick('library');
  }

  unitClick(): void {
    this.pick('unit');
  }

  timesChange(option: FilterOption, isOn: boolean): void {
    switchOne(this.filter.times, option, isOn);
  }

  zgTimesChange(option: FilterOption, isOn: boolean): void {
    switchOne(this.filter.zgTimes, option, isOn);
  }

  /**
   * The template passes true, so tapping the chosen level keeps it. There is no option for both
   * levels; `clearFilter` brings back the cached choice.
   */
  problemLevelChange(option: FilterOption, isOn: boolean): void {
    switchOne(this.filter.problemLevel, option, isOn);
  }

  /**
   * Roles are independent of one another, unlike the other groups. With all of them off, `matches`
   * keeps no problem.
   */
  rolesSelect(role: FilterOption<number>): void {
    role.isFilter = !role.isFilter;
  }

  clearFilter(): void {
    // `Object.assign` keeps the filter's identity for those who share it. The clone keeps later
    // edits to options and dates from reaching the cache, so clearing works more than once.
    Object.assign(this.filter, structuredClone(this.filterCache));
  }

  close(): void {
    Velmor.events.emit('filtersss', this.filter);
    this.nav.close();
  }

  /**
   * The picked name comes back through `filter[cmd]`, so the result of the push is not needed.
   */
  private pick(cmd: 'library' | 'unit'): void {
    this.nav.push(() => import('./problem-filter.component'), { filter: this.filter, cmd });
  }
}

function switchOne(options: FilterOption[], option: FilterOption, isOn: boolean): void {
  // The loop clears the tapped option as well, so its own flag has to be set afterwards.
  if (isOn) for (const other of options) other.isFilter = false;
  option.isFilter = isOn;
}
