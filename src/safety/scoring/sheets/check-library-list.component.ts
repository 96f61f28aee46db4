/*
 * Shows the categories of a task with their current score and lets the user unfold them to reach a
 * score sheet. `ngOnInit` opens the task's local storage, which must happen before the first load
 * in `ionViewWillEnter`. Each load combines the checks held locally with the uploaded ones and
 * works out the scores from both. The sheet page receives the same storage object, so both pages
 * use one.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { LocalSecMonth } from '../local-sec-month';
import { addedUp, categoryScore } from './category-score';

/** The score sheets of a task by category, with what each category has reached so far. */
@Component({
  selector: 'check-library-list',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header [title]="navData.taskName" />
    <ion-content>
      <div class="sub-title">评分表</div>
      <div class="list">
        @for (category of categories.value; track category.id) {
          @let isOpen = expanded.has(category.id);
          <button class="row" [class]="isOpen ? 'fold' : 'arrow'" (click)="expand(category)">
            <span class="text">{{ category.name }}</span>
            <b>{{ category.count }}</b>
          </button>
          @if (isOpen) {
            @for (sheet of category.children; track sheet.id) {
              <button class="row arrow sheet-row" (click)="goto(sheet)">
                <span class="text">{{ sheet.name }}</span>
              </button>
            }
          }
        }
      </div>
      <load-state [of]="categories" empty="暂无评分表" />
    </ion-content>
  `,
  styles: `
    .sheet-row {
      padding-left: 32px;
      background: var(--page);
    }
  `,
})
export default class CheckLibraryListComponent implements OnInit {
  /** The task. */
  navData!: SpecialTaskGroup;

  /**
   * Holds ids rather than categories, because a reload builds new category objects. An unfolded
   * category therefore stays open after a visit to a sheet.
   */
  readonly expanded = new Set<string>();

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private local!: LocalSecMonth;

  /**
   * Reads `local` when it runs, as the field is still unset while the loader is created.
   */
  readonly categories = loader(() => {
    const { libraries, matters, uploaded } = this.local;
    // The local matters are narrowed to this task by `bid`. `forkJoin` waits until both sources
    // have completed, so no score is worked out from half of the checks.
    const checks = forkJoin([matters.findAll(({ bid }) => bid === this.navData.id), uploaded.findAll()]);
    return forkJoin([libraries.categories.findAll(), libraries.findAll(), checks]).pipe(
      map(([categories, items, checks]) => {
        // Flattens both sources and adds up the deductions per item: 2 from a local check and 3
        // from an uploaded one make 5.
        const values = addedUp(checks.flat());
        // With no values at all the count is undefined and the row shows no number. Once something
        // is scored in the task, a category without scores of its own gets '0'. Sheets without
        // scores are left out of the mean: totals of 80 and 90 beside an unscored third sheet give
        // 170 / 2 = 85.
        return categories.map((one) => ({
          ...one,
          count: values.length ? categoryScore(one.children ?? [], items, values) : undefined,
        }));
      }),
    );
  }, []);

  /**
   * The storage needs the region and the id of the task, which are page data and not yet there in
   * the constructor.
   */
  ngOnInit(): void {
    this.local = new LocalSecMonth(this.api, Velmor.enterpriseId, this.navData.regionId, this.navData.id);
  }

  /**
   * Ionic calls this on the first entry and again on the return from a sheet, so the scores take
   * in what was just recorded. That is why `ngOnInit` starts no load.
   */
  ionViewWillEnter(): void {
    this.categories.reload();
  }

  expand({ id, children }: LibraryCategory): void {
    // A category with a single sheet opens that sheet directly instead of unfolding.
    if (children?.length === 1) this.goto(children[0]);
    else if (!this.expanded.delete(id)) this.expanded.add(id);
  }

  goto(item: LibraryCategory): void {
    this.nav.push(() => import('./check-library-detail.component'), { local: this.local, item, navData: this.navData });
  }
}
