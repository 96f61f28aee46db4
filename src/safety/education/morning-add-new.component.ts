/*
 * Lists the talks of one region that are stored on the phone, each with a picture from its files.
 * `read` joins the two local tables, and the list is read again when the page is entered or an
 * upload reports a refresh. Tapping a row opens the entry form with that talk, and the add button
 * opens it without one.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { catchError, forkJoin, map, of } from 'rxjs';
import { Api } from '@app/api/api';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { RecordPicture } from '../record-table/record-picture.component';
import { LocalMorningConference, meetingGroup } from './local-morning-conference';

/** The talks of a region that wait for their upload. */
@Component({
  selector: 'morning-add-new',
  imports: [IonContent, IonIcon, LoadState, PageHeader, RecordPicture, RefusedNote],
  template: `
    <page-header title="班前教育" />
    <ion-content>
      @if (data.value.length) {
        <div class="sub-title">待上传记录</div>
      }
      <div class="list">
        @for (row of data.value; track row.record.id) {
          <button class="row arrow" (click)="goTo(row.record)">
            <record-picture [file]="row.file" />
            <span class="text">
              {{ row.record.regionName }}{{ row.record.morningMeetingDate }}班前教育
              <small>主讲人：{{ row.record.speaker }}</small>
              <refused-note [records]="[row.record.id]" />
            </span>
          </button>
        }
      </div>
      <load-state [of]="data" empty="当前无待上传记录" />
      <button class="add-button" slot="fixed" aria-label="新增记录" (click)="goTo()"><ion-icon name="add" /></button>
    </ion-content>
  `,
  styles: `
    ion-content {
      --padding-bottom: 104px;
    }
  `,
})
export default class MorningAddNewComponent implements OnInit {
  /**
   * Must be set before `ngOnInit`, which opens the local store by its id.
   */
  region!: OpenedRegion;

  /**
   * The empty list is the value before the first read, so the template can ask for its length at
   * once.
   */
  readonly data = loader(() => this.read(), []);

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);
  private local!: LocalMorningConference;

  constructor() {
    // An upload may end while the page is open: what it has sent no longer waits.
    listen('offline:refresh', () => this.data.reload());
  }

  ngOnInit(): void {
    this.local = new LocalMorningConference(this.api, Velmor.enterpriseId, this.region.id);
  }

  /**
   * Ionic calls this on each entry, also on the way back from the form, so a talk that was added,
   * changed or deleted there shows correctly. The first call comes after `ngOnInit`, when `local`
   * exists.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  /** Without a record, a new one. */
  goTo(item?: MorningMeetingRecord): void {
    // While the transfers hold this package, a tap on a stored talk does nothing. The add button
    // passes no record and still works.
    if (item && this.transfers.holds(this.local)) return;
    this.nav.push(() => import('./morning-conference-entry.page'), { item, region: this.region });
  }

  private read() {
    // `forkJoin` fails as soon as one source fails. With an empty list in place of the error, the
    // talks are still shown, just without pictures.
    const attachments = this.local.files.findAll().pipe(catchError(() => of([])));
    // Both reads must complete before rows appear. A row takes the first file whose group matches
    // its record, or undefined if there is none.
    return forkJoin([this.local.localRecord_up.findAll(), attachments]).pipe(
      map(([records, files]) =>
        records.map((record) => ({ record, file: files.find(({ group }) => group === meetingGroup(record)) })),
      ),
    );
  }
}
