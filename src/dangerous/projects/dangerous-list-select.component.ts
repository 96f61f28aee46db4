/*
 * Lets the user narrow the project list by state and category. `ngOnInit` lays the opener's filter
 * over the defaults, the chips and the tree then change this page's own state, and `confirm`
 * closes with the result. The state code and the tree path are kept in `value`, while the chosen
 * categories live in `categoryList`, which the acceptance screen works on.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { IN_USE, LibraryType } from '@app/api/v2/checks/library.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { AcceptanceScreenComponent } from '@app/widgets/filter/acceptance-screen.component';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { copyOf } from '@app/widgets/report-filter/selection-path';
import type { TreeSelection } from '@app/widgets/tree/select-ctrl';
import { ANY_STATE, projectStates, type ProjectFilter } from './project-rows';

/** Answers with a new filter; the one that it was given stays as it is. */
@Component({
  selector: 'dangerous-list-select',
  imports: [AcceptanceScreenComponent, FilterFrame, LoadState],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <div class="sub-title">状态</div>
      <div class="chips four">
        @for (state of states; track state.code) {
          <button class="chip" [class.selected]="value.qualityState === state.code" (click)="choseType(state.code)">
            {{ state.name }}
          </button>
        }
      </div>
      <acceptance-screen [data]="categoryList" />
      <load-state [of]="categories" empty="" />
    </filter-frame>
  `,
})
export default class DangerousListSelectComponent implements OnInit {
  filterData?: ProjectFilter;
  selectedNode?: TreeSelection;

  /**
   * Starts with every state let through; without a `filterData` from the opener this default
   * stays.
   */
  value: ProjectFilter = { qualityState: ANY_STATE };
  categoryList: NonNullable<AcceptanceScreenComponent['data']> = { title: '分部分项', label: '分部分项选择', list: [] };

  /**
   * The first chip carries 7, the sum of the codes 1, 2 and 4, so it needs no case of its own.
   */
  protected readonly states = [{ code: ANY_STATE, name: '全部' }, ...projectStates];
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The list is put into whichever `categoryList` is there when the answer comes, so a reset
   * during loading doesn't lose it.
   */
  readonly categories = loader(() =>
    this.api.libraries
      .categories(Velmor.enterpriseId, LibraryType.DangerousGrading, null, null, IN_USE)
      .pipe(tap((list) => (this.categoryList.list = list ?? []))),
  );

  constructor() {
    listen('select:ca', (path: TreeSelection) => (this.value.selectedNode = copyOf(path)));
  }

  ngOnInit(): void {
    this.value = { ...this.value, ...this.filterData };
    this.categoryList.selectedNode = copyOf(this.selectedNode ?? []);
    // A new array, so that changing the chips leaves the opener's filter untouched.
    this.categoryList.selectItem = [...(this.value.category ?? [])];
    this.categories.load();
  }

  choseType(state: number): void {
    // Replaces the code instead of adding its bit, so one chip is selected at a time.
    this.value.qualityState = state;
  }

  reset(): void {
    // The tree path goes too, since the new value has no `selectedNode`. The page stays open: the
    // list changes only on `confirm`.
    this.value = { qualityState: ANY_STATE, category: [] };
    this.categoryList = { ...this.categoryList, selectedNode: [], selectItem: [] };
  }

  confirm(): void {
    // The categories come from `categoryList`; `value.category` is only what the page began with.
    this.nav.close({ ...this.value, category: this.categoryList.selectItem });
  }
}
