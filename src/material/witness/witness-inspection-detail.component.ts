/*
 * Shows one concrete test, fetched from the station by its id. On init the page builds the station
 * and starts the loader, whose result also replaces the displayed rows. If the test names a
 * report, its button looks up the files of that group and opens the first in the PDF page.
 */
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { tap } from 'rxjs';
import { DocumentServers } from '@app/api/station/document-servers';
import type { ConcreteTest } from '@app/api/v2/materials/witness.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { concreteFields } from './concrete-fields';
import { WitnessStation, type Engineering } from './witness-station';

/** One test of concrete specimens, with its report. */
@Component({
  selector: 'witness-inspection-detail',
  imports: [IonContent, IonIcon, PageHeader, StationLoadState],
  template: `
    <page-header title="试块检测详情" />
    <ion-content>
      <station-load-state [server]="station.server" [of]="dataItem" />
      <div class="list">
        @if (dataItem.value?.testReport; as group) {
          <button class="row arrow selected" (click)="onPdf(group)">
            <ion-icon name="qv-form-c" />
            <span class="text">查看报告</span>
          </button>
        } @else {
          <div class="row disabled">暂无报告</div>
        }
        @for (field of fields; track field.label) {
          <div class="field">
            <span>{{ field.label }}</span>
            <span>{{ field.value }}</span>
          </div>
        }
      </div>
    </ion-content>
  `,
})
export default class WitnessInspectionDetailComponent implements OnInit {
  /**
   * The id is enough, since everything displayed comes from the loaded test.
   */
  item!: Pick<ConcreteTest, 'id'>;
  engineeringItem!: Engineering;

  station!: WitnessStation;
  /**
   * Rows of an empty test, so that the labels stand while loading; '是否验样' already reads '否' then.
   */
  fields = concreteFields({});

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly servers = inject(DocumentServers);
  private readonly opening = sender();
  private readonly destroyRef = inject(DestroyRef);

  /**
   * `tap` rebuilds the rows as a side effect when the test arrives, and an absent test gives the
   * empty rows again.
   */
  readonly dataItem = loader(() =>
    this.station.concreteTest(this.item.id).pipe(tap((test) => (this.fields = concreteFields(test ?? {})))),
  );

  ngOnInit(): void {
    // Must precede `load()`, whose callback reads `station`; the template needs its `server` as
    // well.
    this.station = new WitnessStation(this.servers, this.engineeringItem);
    this.dataItem.load();
  }

  /**
   * `group` is the test's `testReport`, and the button exists while that is non-empty.
   */
  onPdf(group: string): void {
    const { server } = this.station;
    this.opening
      .run(() => server.files(group), { busy: '加载中...', failed: '报告加载失败，请重试' })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((files) => {
        // A group may exist without files, so this ends with a message before `files[0]` is read.
        if (!files?.length) return this.dialogs.toast('报告文件尚未上传');
        this.nav.push(() => import('@app/media/pdf/external-document-detail-pdf.component'), {
          uniqueId: files[0].uniqueId,
          index: server.index,
          name: this.dataItem.value?.reportNum || files[0].name,
        });
      });
  }
}
