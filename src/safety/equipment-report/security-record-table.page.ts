/*
 * Counts the acceptances it was handed for each library and shows the libraries by category. The
 * records are not fetched here; only the categories and libraries are, and `countedLibraries`
 * joins them with the records. A tap hands the records of that library to the report page, which
 * pages through them without asking the server.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryRecord } from '@app/api/v2/checks/library.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { darkened } from '@app/theme/contrast';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { countedLibraries, type AcceptanceRow } from './counted-records';

/** How many of the given acceptances each library has. */
@Component({
  selector: 'security-record-table',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header title="安全验收记录表" />
    <ion-content>
      @for (category of categories.value; track category.id) {
        <div class="sub-title">{{ category.name }}</div>
        <div class="list">
          @for (library of category.libraries; track library.id) {
            <button class="row arrow" (click)="goTo(library.items, library)">
              <span class="text">{{ library.name }}</span>
              <b [style.color]="orange">{{ library.total }}</b>
            </button>
          }
        </div>
      }
      <load-state [of]="categories" />
    </ion-content>
  `,
})
export default class SecurityRecordTablePage implements OnInit {
  /**
   * Set by the page that opens this one, and read once both answers have arrived.
   */
  navData: AcceptanceRow[] = [];

  /**
   * `forkJoin` waits for both answers and fails if either request does. Records are matched by
   * library name: with records named A, A and B, library A shows 2 and library B shows 1. A
   * library without records shows 0, and a record whose name fits no library is counted nowhere.
   */
  readonly categories = loader(
    () =>
      forkJoin([
        this.api.libraries.categories(Velmor.enterpriseId, BatchType.SafetyAcceptance, null, null, IN_USE),
        this.api.libraries.query(Velmor.enterpriseId, null, BatchType.SafetyAcceptance, null, IN_USE),
      ]).pipe(map(([categories, libraries]) => countedLibraries(categories, libraries, this.navData))),
    [],
  );

  protected readonly orange = darkened('#ff7f12');
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.categories.load();
  }

  goTo(items: AcceptanceRow[], { name: title }: LibraryRecord): void {
    // Passing `items` makes the report page leave out its date bar, and the library's name becomes
    // its title. A library with a count of 0 passes an empty array and so opens an empty report.
    this.nav.push(() => import('./equipment-acceptance-report.page'), { items, title });
  }
}
