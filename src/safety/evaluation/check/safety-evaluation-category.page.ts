/*
 * Shows the categories that fit the kind of works of a task, each with its subcategories, and
 * marks those that have been checked. One local store is made for the task when the page starts
 * and is handed to the check page, so both work on the same tables. The list is read again
 * whenever the page comes into view, which brings in what the check page has saved meanwhile.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { EngineeringType, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { LocalSafetyEvaluation } from '../local-safety-evaluation';

/** The first page of a task: what is evaluated in its kind of works, and what of it has been. */
@Component({
  selector: 'safety-evaluation-category',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header [title]="item.taskName" />
    <ion-content>
      @for (category of categories.value; track category.id) {
        <div class="sub-title">{{ category.name }}</div>
        <div class="list">
          @for (subCategory of category.children; track subCategory.id) {
            <button class="row arrow" (click)="goto(subCategory)">
              <span class="text">{{ subCategory.name }}</span>
              @if (subCategory.isCheck) {
                <span class="tag pass">已检查</span>
              }
            </button>
          }
        </div>
      }
      <load-state [of]="categories" empty="暂无评价项目" />
    </ion-content>
  `,
})
export default class SafetyEvaluationCategoryPage implements OnInit {
  item!: EvaluationTaskRecord;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  /**
   * Can't be made in a field initialiser, as it needs the task in `item`, which is set only after
   * construction.
   */
  private local!: LocalSafetyEvaluation;

  /**
   * Reads `local` when it runs and not when it is declared, so it must not be loaded before
   * `ngOnInit`.
   */
  readonly categories = loader(() => {
    // The type is turned into a number before it is compared. Any type other than Building falls
    // to the second text, which is matched with the `extend` of the categories.
    const works = Number(this.item.engineeringType) === EngineeringType.Building ? '房建' : '市政';
    const { libraries, loadSafetyEvaluationData, uploaded } = this.local;
    const fitting = libraries.categories.findAll(({ extend }) => extend === works);
    return forkJoin([fitting, loadSafetyEvaluationData.findAll(), uploaded.findAll()]).pipe(
      map(([categories, ...results]) => {
        // Local and uploaded results count alike, and one is enough: a subcategory with a single
        // rated target out of ten is already marked.
        const checked = new Set(results.flat().map(({ subCategoryId }) => subCategoryId));
        return categories.map((category) => ({
          ...category,
          children: (category.children ?? []).map((child) => ({ ...child, isCheck: checked.has(child.id) })),
        }));
      }),
    );
  }, []);

  ngOnInit(): void {
    this.local = new LocalSafetyEvaluation(this.api, Velmor.enterpriseId, this.item.id!, this.item.engineeringId);
  }

  /**
   * Runs on the first entry and also on the way back from a subcategory, where `ngOnInit` doesn't
   * run again.
   */
  ionViewWillEnter(): void {
    this.categories.reload();
  }

  goto(item: LibraryCategory): void {
    this.nav.push(() => import('./safety-evaluation-check.page'), { local: this.local, item, navData: this.item });
  }
}
