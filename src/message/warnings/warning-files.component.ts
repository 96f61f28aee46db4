/*
 * Gathers the files of all tasks behind the given messages into two lists and shows them. It loads
 * the warnings first, then asks for the files of every task at once, and merges the answers when
 * the last one is in; a single failed request fails the whole load.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LocalDoc } from '@app/media/documents/local-doc';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { FileLists } from '../file-lists.component';
import { filesOf } from '../task-files';
import { loadWarnings } from './warning';

/** The files that came with warnings. */
@Component({
  selector: 'warning-files',
  imports: [FileLists, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="相关文件" />
    <ion-content>
      @if (files.value; as lists) {
        <message-file-lists [of]="lists" />
      }
      <load-state [of]="files" />
    </ion-content>
  `,
})
export default class WarningFilesComponent implements OnInit {
  navData!: { items: PushMessage[] };

  private readonly api = inject(Api);
  /**
   * Uses `api`, so it has to stay below that field: initializers run from top to bottom.
   */
  private readonly documents = new LocalDoc(this.api, Velmor.enterpriseId, inject(AuthService));

  readonly files = loader(() =>
    loadWarnings(this.api, this.navData.items).pipe(
      concatMap((warnings) => forkJoin(warnings.map(({ task }) => filesOf(this.api, task)))),
      map((lists) => ({
        bodyFiles: this.distinct(lists.flatMap(({ bodyFiles }) => bodyFiles)),
        files: this.distinct(lists.flatMap(({ files }) => files)),
      })),
    ),
  );

  ngOnInit(): void {
    this.files.load();
  }

  /** Those that are on the phone open from there. */
  private distinct(files: FileRecord[]): FileRecord[] {
    const onPhone = (file: FileRecord) => this.documents.files.toLocal(file);
    // The map is keyed by id, so a file that comes with two warnings appears once, in the place of
    // the first and with the data of the last. The spread makes a copy, which leaves the loaded
    // record's own `url` untouched.
    return [...new Map(files.map((file) => [file.id, { ...file, url: onPhone(file) || file.url }])).values()];
  }
}
