import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { finalize, forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '../empty-state.component';
import { loadFailed } from '../load-failed';
import { MoreRows } from '../more-rows.component';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { companyEntries, type CompanyEntry } from './company-entries';

/** Finds a company or a project of the site. `openPicker` knows it under two names. */
@Component({
  selector: 'search-company',
  imports: [SlicePipe, IonButton, IonContent, EmptyState, MoreRows, PageHeader, VelmorSearchbarComponent],
  template: `
    <page-header title="搜索" [hasBack]="false">
      <ion-button startButtons (click)="nav.close()">取消</ion-button>
      <velmor-searchbar belowTitle (outPut)="outs($event)"></velmor-searchbar>
    </page-header>
    <ion-content>
      <div class="list">
        @for (entry of items | slice: 0 : more.shown; track entry.id) {
          <button class="row" (click)="nav.close(entry)">
            <span class="text">{{ entry.fullName }}</span>
          </button>
        } @empty {
          @if (!isLoading) {
            <empty-state></empty-state>
          }
        }
      </div>
      <more-rows #more [of]="items.length"></more-rows>
    </ion-content>
  `,
})
export default class CompanySearchPage implements OnInit {
  /** Offers the companies of the user's own enterprise, and projects without a position too. */
  isOwnOnly = false;

  items: CompanyEntry[] = [];
  isLoading = true;

  protected readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly pinyin = inject(PinyinService);
  private markers: CompanyEntry[] = [];

  ngOnInit(): void {
    const { enterpriseId, user } = Velmor;
    forkJoin([
      this.api.enterprises.query(enterpriseId, undefined, undefined, true),
      this.api.regions.projects(enterpriseId, undefined, 'extends'),
    ])
      .pipe(
        this.dialogs.loading(),
        finalize(() => (this.isLoading = false)),
      )
      .subscribe({
        next: ([enterprises, projects]) => {
          const ownId = this.isOwnOnly ? user!.enterprise.id : undefined;
          this.items = this.markers = companyEntries(enterprises, projects, ownId);
        },
        error: loadFailed(),
      });
  }

  /** Ignores spaces, which keyboards put between the initials, and upper and lower case. */
  outs(text: string): void {
    const query = text.replace(/\s/g, '').toLowerCase();
    this.items = this.markers.filter(({ name, fullName }) =>
      [name, fullName].some((words) => words.toLowerCase().includes(query) || this.pinyin.isIn(words, query)),
    );
  }
}
