/*
 * Lists the categories of documents, which can be folded, searched and opened. `categories` loads
 * them through LocalDoc and on the way notes in `downloaded` which files the phone holds;
 * download() adds to the same set. Which categories are unfolded is kept apart in `opened`, by id,
 * so it outlasts a reload.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { combineLatest, map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { notDone } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { LocalDoc, type DocumentCategory } from './local-doc';

/** The enterprise's library of documents. What was fetched to the phone opens without a network. */
@Component({
  selector: 'attachment-list',
  imports: [IonButton, IonContent, LoadState, PageHeader, PullRefresh, SearchFilterPipe, VelmorSearchbarComponent],
  templateUrl: './attachment-list.page.html',
})
export default class AttachmentListPage implements OnInit {
  search = '';
  /** By id. */
  readonly opened = new Set<string>();
  readonly downloaded = new Set<string>();

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly library = new LocalDoc(inject(Api), Velmor.config.get('partyId')!, inject(AuthService));

  /**
   * query() can answer twice, from the phone and then from the server, and combineLatest passes on
   * each answer with the latest files. Ids are only added to `downloaded`, so a repeat does no
   * harm.
   */
  readonly categories = loader(
    () =>
      combineLatest([this.library.query(), this.library.files.findAll()]).pipe(
        tap(([, files]) => files.forEach(({ id }) => this.downloaded.add(id))),
        map(([categories]) => categories),
      ),
    [],
  );

  ngOnInit(): void {
    this.categories.load();
  }

  /** What is searched for may lie in any category. */
  outs(text: string): void {
    // Unfolds only as a search begins, while `search` still holds the old, empty text; categories
    // folded during the search stay folded as the text changes. The isAll() check is needed
    // because openAll() would otherwise fold everything.
    if (text && !this.search && !this.isAll()) this.openAll();
    this.search = text;
  }

  toggle({ id }: DocumentCategory): void {
    // delete() tells whether the id was there, so one call both folds an open category and detects
    // a closed one.
    if (!this.opened.delete(id)) this.opened.add(id);
  }

  isAll(): boolean {
    // Also true for an empty list, where openAll() then merely clears the set.
    return this.categories.value.every(({ id }) => this.opened.has(id));
  }

  openAll(): void {
    if (this.isAll()) this.opened.clear();
    else for (const { id } of this.categories.value) this.opened.add(id);
  }

  download({ id }: FileRecord): void {
    this.library.files
      .downFile(id)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: () => this.downloaded.add(id),
        error: notDone('下载失败'),
      });
  }

  gotoPDF(document: FileRecord): void {
    this.nav.push(() => import('../pdf/file-preview.page'), {
      pic: this.library.files.toLocal(document),
      item: document,
    });
  }
}
