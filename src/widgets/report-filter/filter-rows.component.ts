/*
 * Turns the chosen paths into one button per kind, showing its title and the chosen names or a
 * prompt. A tap only emits the kind; opening the picker and storing its answer is left to the
 * parent.
 */
import { Component, EventEmitter, Input, Output, type OnChanges } from '@angular/core';
import { FilterKind, tittleMap } from './filter-pickers';
import { allNames, lastNames, type FilterPaths } from './selection-path';

const chosenNames: Record<FilterKind, (paths: FilterPaths) => string> = {
  [FilterKind.Regions]: ({ region }) => lastNames(region),
  [FilterKind.Libraries]: ({ targets }) => lastNames(targets),
  [FilterKind.Members]: ({ member }) => allNames(member),
};

/** The rows of a filter page that open a picker, each with what was chosen there. */
@Component({
  selector: 'filter-rows',
  template: `
    <div class="list">
      @for (row of rows; track row.kind) {
        <button class="field arrow" (click)="goTo.emit(row.kind)">
          <span>{{ row.title }}</span>
          <span [class.placeholder]="!row.names">{{ row.names || '请选择' }}</span>
        </button>
      }
    </div>
  `,
})
export class FilterRows implements OnChanges {
  @Input({ required: true }) paths!: FilterPaths;
  /**
   * By default 1, 2, 3, the order of the keys in `FilterKind`. The rows follow the order of this
   * list.
   */
  @Input() kinds: FilterKind[] = Object.values(FilterKind);
  @Output() readonly goTo = new EventEmitter<FilterKind>();

  protected rows: { kind: FilterKind; title: string; names: string }[] = [];

  /**
   * Runs when an input gets a new reference, so `paths` must be replaced, not changed in place,
   * for the names to follow.
   */
  ngOnChanges(): void {
    this.rows = this.kinds.map((kind) => ({ kind, title: tittleMap[kind], names: chosenNames[kind](this.paths) }));
  }
}
