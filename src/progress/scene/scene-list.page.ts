/*
 * Shows the first report the server returns for a project above the reports that wait in the
 * project's local store. Two loaders feed the two sections, and both are refreshed when the page
 * is entered or when offline:refresh is announced. The same form opens from either section: with
 * the store it edits, without it it only shows. Opening a waiting report and deleting one are
 * refused while the transfers hold the store.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, defer, finalize, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { SceneRecord } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { failureText } from '@app/widgets/sender';
import { photoGroup, type LocalScene } from './local-scene';
import { SceneRow } from './scene-row.component';

/**
 * Loaded when the form is first opened rather than together with this page. Both read and goTo
 * push it.
 */
const form = () => import('./scene-progress-upload.page');

/** A project's latest report on the server, and those that wait on the phone, which need no connection. */
@Component({
  selector: 'scene-list',
  imports: [
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    PageHeader,
    SceneRow,
    RefusedNote,
  ],
  template: `
    <page-header [title]="project.name" />
    <ion-content>
      @if (lately.value; as record) {
        <div class="sub-title">最近上报</div>
        <div class="list"><scene-row [record]="record" (chosen)="read(record)" /></div>
      } @else if (lately.isFailed) {
        <div class="sub-title">最近上报</div>
        <load-state [of]="lately" [isEmpty]="false" />
      }
      <div class="sub-title">待上传</div>
      <div class="list">
        @for (record of list.value; track record.id) {
          <ion-item-sliding>
            <ion-item>
              <scene-row [record]="record" (chosen)="goTo(record)"><refused-note [records]="[record.id]" /></scene-row>
            </ion-item>
            <ion-item-options>
              <ion-item-option color="danger" (click)="delete(record)">删除</ion-item-option>
            </ion-item-options>
          </ion-item-sliding>
        }
      </div>
      <load-state [of]="list" empty="当前无记录，请新增" />
      <button class="add-button" slot="fixed" aria-label="新增记录" (click)="goTo()">
        <ion-icon name="ios-add" />
      </button>
    </ion-content>
  `,
  styles: `
    ion-content {
      --padding-bottom: 96px;
    }
    ion-item {
      --padding-start: 0;
      --inner-padding-end: 0;
    }
  `,
})
export default class SceneListPage implements OnInit {
  project!: { id: string; name: string };
  local!: LocalScene;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /**
   * Takes the first record of the answer. An empty answer gives undefined, and as that is no
   * failure either, the template then leaves out the whole section.
   */
  readonly lately = loader(() =>
    listOf(this.api.regions.realSceneGet(Velmor.enterpriseId, this.project.id)).pipe(map((records) => records.at(0))),
  );
  /**
   * Reads this.local only when it runs, because the page's parameters are not yet set while the
   * fields are initialised.
   */
  readonly list = loader(() => this.local.localSceneList.findAll(), []);

  constructor() {
    // An upload may end while the page is open: what it has sent no longer waits.
    listen('offline:refresh', () => this.ionViewWillEnter());
  }

  ngOnInit(): void {
    this.lately.load();
  }

  /**
   * Runs on entering the page, also on the way back from the form, so a record just saved there
   * appears in the list.
   */
  ionViewWillEnter(): void {
    this.list.reload();
    // On the first entry ngOnInit has already started this request. Without the check a second one
    // would be sent while the first is still running.
    if (!this.lately.isRunning) this.lately.reload();
  }

  /**
   * Passes no store, and that is what makes the form read-only.
   */
  read(info: SceneRecord): void {
    this.nav.push(form, { project: this.project, info });
  }

  goTo(info?: SceneRecord): void {
    // The check concerns existing records only: while the transfers hold the store a waiting
    // report cannot be opened, but a new one, which comes without info, can still be started.
    if (info && this.transfers.holds(this.local)) return;
    this.nav.push(form, { project: this.project, local: this.local, info });
  }

  /** Its photos go with it, or an upload would send them. */
  delete({ id }: SceneRecord): void {
    if (this.transfers.holds(this.local)) return;
    // Must be built from the same project and record ids as in the form, or the photos of this
    // report would not be found.
    const own = photoGroup(this.project.id, id);
    // Each step waits for the one before, so if checkDeletion fails, neither the record nor its
    // photos are touched. The record goes first, then the files whose group matches. The list is
    // read again in finalize, after a failure too, because the record may already be gone when
    // removing the files fails. With defer, an exception thrown directly by checkDeletion also
    // reaches the error handler.
    defer(() => this.local.checkDeletion([id]))
      .pipe(
        concatMap(() => this.local.localSceneList.delete(id)),
        concatMap(() => this.local.retractFiles(({ group }) => group === own)),
        finalize(() => this.list.reload()),
      )
      .subscribe({ error: Velmor.error((failure) => toast(failureText(failure, '删除失败'))) });
  }
}
