/*
 * Shows two tabs: the offline packages of the engineerings, and the downloaded projects with
 * documents that wait for a signed reply. Both rest on `local`, the phone's packages; the second
 * also asks the two stations. Entering the page and switching tabs refresh the visible tab alone.
 * A chosen package opens the list of its notices, and a chosen project opens its replies to sign.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import type { SignProject } from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { loader } from '@app/widgets/loading/loader';
import { PullRefresh, type Refresher } from '@app/widgets/loading/pull-refresh.component';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { OfflinePackageComponent } from '@app/widgets/offline/offline-package.component';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { LocalDocumentOffStore } from '../signed-reply/local-document-off-store';
import { engineeringsWithDocuments } from '../station/engineerings-with-documents';
import { sendOwed } from '../station/record-with-photos';
import { LocalDocumentOffPackages } from './local-document-off-packages';

/** Where the closing of documents begins: the engineerings' packages, and the projects that owe a signed reply. */
@Component({
  selector: 'download-list',
  imports: [IonContent, OfflinePackageComponent, PageHeader, PullRefresh, StationLoadState],
  template: `
    <page-header title="文书关闭" (back)="close()">
      <div class="nav-tabs" belowTitle>
        <button [class.active]="do" (click)="show(true)">离线包</button>
        <button [class.active]="!do" (click)="show(false)">待签认</button>
      </div>
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      <div [hidden]="!do"><offline-package [local]="local" (selected)="goto($event)" /></div>
      @if (!do) {
        <div class="list">
          @for (project of waitForSignList.value; track project) {
            <button class="row arrow" (click)="signPSelected(project)">
              <span class="text">{{ project.name }}</span>
            </button>
          }
        </div>
        <station-load-state [server]="stations[0]" [of]="waitForSignList" empty="已下载的工程中暂无待签认的文书" />
      }
    </ion-content>
  `,
})
export default class DownloadListComponent {
  /** The offline tab is shown. */
  do = true;

  /**
   * The template hides this component instead of removing it, so the reference stays valid while
   * the other tab is shown.
   */
  @ViewChild(OfflinePackageComponent) private readonly pack!: OfflinePackageComponent;
  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  /**
   * The order of these fields matters: `servers` reads the enterprise id from `local`, and
   * `stations` reads `servers`.
   */
  readonly local = new LocalDocumentOffPackages(this.api, Velmor.enterpriseId);
  /**
   * The enterprise id is put after the spread so that the one of the packages replaces that of
   * `Velmor`.
   */
  private readonly servers = new DocumentServers(this.api, { ...Velmor, enterpriseId: this.local.enterpriseId });
  protected readonly stations = [this.servers.at(0), this.servers.at(1)];

  readonly waitForSignList = loader(() => engineeringsWithDocuments(this.stations, this.local.query(false)), []);

  constructor() {
    // Started when the page is created, without waiting for the user, and with the files of the
    // first station's store.
    sendOwed(new LocalDocumentOffStore(this.api, this.stations[0]).files, inject(PendingUploads));
  }

  /**
   * Waits for the page to have entered, since `doRefresh` needs the child component, which does
   * not exist in the constructor.
   */
  ionViewDidEnter(): void {
    this.doRefresh();
  }

  show(isOffline: boolean): void {
    // Set before the refresh, which uses it to decide what to load. Tapping the active tab
    // therefore works as a refresh.
    this.do = isOffline;
    this.doRefresh();
  }

  /**
   * The refresher of a pull is handed to the tab that loads; on entry and on a change of tab there
   * is none.
   */
  doRefresh(refresher?: Refresher): void {
    if (this.do) this.pack.doRefresh(refresher);
    else this.waitForSignList.reload(refresher);
  }

  goto(opened: OpenedRegion): void {
    // The joined id replaces the region's own after the spread. A parent `08001`, a source id
    // `0800100001` and an id `STUVK080010800100001` give `08001|0800100001|STUVK080010800100001`.
    const region = { ...opened, id: [opened.parent.sourceId, opened.sourceId, opened.id].join('|') };
    // The same joined id selects the local record, so that region and record belong together on
    // the pages that follow.
    this.nav.push(() => import('./document-notice-list.page'), { region, local: this.local.getItem(region.id) });
  }

  signPSelected(signProject: SignProject): void {
    this.nav.push(() => import('../signed-reply/document-sign-list.component'), { signProject });
  }

  close(): void {
    // Tells the listeners of this event to load again before the page goes away.
    Velmor.events.emit('offline:refresh', {});
    this.nav.close();
  }
}
