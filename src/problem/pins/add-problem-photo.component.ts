/*
 * Lists the stored problems that have pins and opens the drawing page, either at the region of a
 * row or for a new pin. `data` joins batches, matters and photos into rows and is read again on
 * each entry and after 'offline:refresh'. Both ways through goTo end in `open`, where the presence
 * of a place tells the drawing page whether to show a region at once or to let the user choose
 * one.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map } from 'rxjs';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { cutOffSubject } from '@app/widgets/form/unsaved-changes';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { problemRows, type ProblemRow } from '../packages/problem-rows';
import type { LocalBizProblems } from '../store/local-biz-problems';

/** The problems at pins that wait for their upload; a new one begins with its photo. */
@Component({
  selector: 'add-problem-photo',
  imports: [IonContent, IonIcon, LoadState, PageHeader],
  template: `
    <page-header title="安全生产责任制" />
    <ion-content>
      @if (data.value.length) {
        <div class="sub-title">待上传记录</div>
        <div class="list">
          @for (row of data.value; track $index) {
            <button class="row arrow" (click)="goTo(row)">
              @if (row.url) {
                <img [src]="row.url" alt="" />
              }
              <span class="text">
                {{ row.library?.name }}&gt;{{ row.target?.name }}
                <small>{{ row.region?.name }}</small>
              </span>
            </button>
          }
        </div>
      } @else if (data.isReady) {
        <div class="empty">
          <img src="./assets/images/default.svg" alt="" />
          当前无问题，请拍照添加
        </div>
      }
      <load-state [of]="data" empty="" />
      <button slot="fixed" class="camera" aria-label="拍照" (click)="goTo()">
        <ion-icon name="qv-camera"></ion-icon>
      </button>
    </ion-content>
  `,
  styles: `
    ion-content {
      --padding-bottom: 112px;
    }
    .row img {
      width: 56px;
      height: 56px;
      border-radius: 6px;
      object-fit: cover;
    }
    .empty {
      display: grid;
      justify-items: center;
      gap: 12px;
      padding-top: 56px;
      color: var(--text-soft);
    }
    .camera {
      bottom: calc(24px + var(--ion-safe-area-bottom, 0px));
      left: calc(50% - 32px);
      display: grid;
      place-items: center;
      width: 64px;
      height: 64px;
      border-radius: 50%;
      background: var(--primary);
      box-shadow: 0 2px 8px rgb(0 0 0 / 30%);
      color: #fff;
      font-size: 30px;
    }
  `,
})
export default class AddProblemPhotoComponent {
  /**
   * Must be set by the opener before the first read, as region-package does when it pushes this
   * page.
   */
  local!: LocalBizProblems;

  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /**
   * The template asks for data.value.length from its first rendering on, so the value has to be an
   * array even before anything is read; hence the empty one as second argument.
   */
  readonly data = loader(() => {
    const { batchs, mattersEx, files } = this.local;
    // forkJoin keeps the order of its sources, and the tuple is spread straight into problemRows:
    // batches, matters, photos. A change of order here would mix up its arguments. The filter
    // leaves out matters that were recorded without pins.
    return forkJoin([batchs.findAll(), mattersEx.local.findAll(({ _pins }) => _pins), files.findAll()]).pipe(
      map((tables) => problemRows(...tables)),
    );
  }, []);

  constructor() {
    // What an upload has sent no longer waits.
    listen('offline:refresh', () => this.data.reload());
  }

  /**
   * The drawing page stores problems as soon as they are said, so the rows have to be read again
   * on the way back from it.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  goTo(row?: ProblemRow): void {
    if (!row) return void this.begin();
    // A row leads to its region, not to a single pin. It does not open while a transfer holds the
    // store; a new pin does not pass this test.
    if (!this.transfers.holds(this.local)) this.open(row.region);
  }

  /** A new pin that was cut off comes back here, too: the row of its region may have gone up. */
  private async begin(): Promise<void> {
    // The drawing page keeps its draft under the id of its place, so handing that id back as the
    // place leads to the draft that was cut off. The object has nothing but the id, despite the
    // cast, so the receiver can't count on a name.
    const id = await cutOffSubject('drawing-problem-point', this.local.files);
    this.open(id ? ({ id } as Region) : undefined);
  }

  private open(place?: Region): void {
    this.nav.push(() => import('./drawing-problem-point.page'), { local: this.local, place });
  }
}
