/*
 * Loads the enterprise tree and the projects side by side, has `companyEntries` make one list of
 * them and narrows it by the search text. `markers` holds the full list and `items` what is shown;
 * `found` makes the second from the first, both when the data arrive and when the text changes. A
 * tap closes the page with the entry, the cancel button without one.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { companyEntries, type CompanyEntry } from './company-entries';

/** Finds a company or a project of the site. `openPicker` knows it under three names. */
@Component({
  selector: 'search-company',
  imports: [IonButton, IonContent, LoadState, MoreRows, PageHeader, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header title="搜索" [hasBack]="false">
      <ion-button startButtons (click)="nav.close()">取消</ion-button>
      <velmor-searchbar belowTitle (outPut)="outs($event); more.restart()"></velmor-searchbar>
    </page-header>
    <ion-content>
      <div class="list">
        @for (entry of items | slice: 0 : more.shown; track entry.id) {
          <button class="row" (click)="nav.close(entry)">
            <span class="text">{{ entry.fullName }}</span>
          </button>
        }
      </div>
      <more-rows #more [of]="items.length"></more-rows>
      <load-state [of]="markers" [isEmpty]="!items.length" />
    </ion-content>
  `,
})
export default class CompanySearchPage implements OnInit {
  /** Offers the companies of the user's own enterprise, and projects without a position too. */
  isOwnOnly = false;
  /** Also the regions (区域) below that enterprise. */
  withRegions = false;

  items: CompanyEntry[] = [];

  protected readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly pinyin = inject(PinyinService);
  private search = '';

  /**
   * Filters the entries as they pass, so a text typed while they were still loading already
   * counts.
   */
  readonly markers = loader(() => this.entries().pipe(tap((entries) => (this.items = this.found(entries)))), []);

  ngOnInit(): void {
    this.markers.load();
  }

  outs(text: string): void {
    this.search = text;
    // Starts from the full list, not from `items`, so that deleting a letter brings entries back.
    this.items = this.found(this.markers.value);
  }

  private entries(): Observable<CompanyEntry[]> {
    const { enterpriseId, user } = Velmor;
    // A user has to be present when `isOwnOnly` is set. Leaving the id undefined makes
    // `companyEntries` choose by position instead.
    const ownId = this.isOwnOnly ? user!.enterprise.id : undefined;
    // `forkJoin` answers once both requests are complete and fails as soon as one fails, so there
    // is no list with companies alone. The projects are asked for without a status because
    // `companyEntries` picks those under construction itself.
    return forkJoin([
      listOf(this.api.enterprises.query(enterpriseId, undefined, undefined, true)),
      listOf(this.api.regions.projects(enterpriseId, undefined, 'extends')),
    ]).pipe(map(([enterprises, projects]) => companyEntries(enterprises, projects, ownId, this.withRegions)));
  }

  /** Ignores spaces, which keyboards put between the initials, and upper and lower case. */
  private found(entries: CompanyEntry[]): CompanyEntry[] {
    // "Y G S" becomes "ygs".
    const query = this.search.replace(/\s/g, '').toLowerCase();
    // `fullName` has the owner's name in front, so the name of a company also finds its projects.
    return entries.filter(({ name, fullName }) =>
      [name, fullName].some((words) => words.toLowerCase().includes(query) || this.pinyin.isIn(words, query)),
    );
  }
}
