/*
 * Shows one material test that the opener hands over, and adds the findings that the station holds
 * for it. On init the page builds its station from the engineering item, takes the photo address
 * from it and then loads the findings, which fill the QR code and the report table. A tap on a
 * report first asks the station for its address and then pushes the PDF page with it.
 */
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { DocumentServers } from '@app/api/station/document-servers';
import { WitnessStatus, type MaterialTest, type MaterialTestReport } from '@app/api/v2/materials/witness.model';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { sender } from '@app/widgets/sender';
import { outcomeNames, reportResultNames } from './witness-states';
import { WitnessStation, type Engineering } from './witness-station';

/** One sampling test of a material, with its papers and its reports. */
@Component({
  selector: 'supervise-witness-inspection-detail',
  imports: [IonContent, ImagesCameraComponent, PageHeader, ReportTable, StationLoadState],
  template: `
    <page-header title="材料检测详情" />
    <ion-content>
      <div class="list">
        <div class="field">
          <span>材料名称</span>
          <span>{{ item.contentName }}</span>
        </div>
        <div class="field">
          <span>抽检编号</span>
          <span>{{ item.code }}</span>
        </div>
        <div class="field">
          <span>二维码编号</span>
          <span>{{ findings.value?.code || item.qrCode }}</span>
        </div>
        <div class="field">
          <span>抽检结果</span>
          <span>{{ statusMaps[item.status!] }}</span>
        </div>
        @for (paper of papers; track paper.field) {
          <div class="field">
            <span>{{ paper.label }}</span>
            @if (redirectUrl && item[paper.field]; as group) {
              <images-camera [group]="group" [isView]="true" [redirectUrl]="redirectUrl" />
            } @else if (redirectUrl) {
              <span class="placeholder">未上传照片</span>
            }
          </div>
        }
      </div>
      <div class="sub-title">检测报告</div>
      <report-table class="embedded" [columns]="columns" [rows]="findings.value?.reports" [frozen]="0">
        <station-load-state
          [server]="station.server"
          [of]="findings"
          [isEmpty]="!findings.value?.reports?.length"
          empty="暂无报告"
        />
      </report-table>
    </ion-content>
  `,
})
export default class SuperviseWitnessInspectionDetailComponent implements OnInit {
  /**
   * Must be set before the first rendering: the template reads its properties without a guard.
   */
  item!: MaterialTest;
  engineeringItem!: Engineering;

  /**
   * Built in `ngOnInit`, because `engineeringItem` has no value yet while the fields are
   * initialised.
   */
  station!: WitnessStation;
  /** Where the station keeps its photos. */
  redirectUrl?: string;

  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);
  private readonly destroyRef = inject(DestroyRef);
  private readonly opening = sender();

  readonly statusMaps = outcomeNames;
  /**
   * `as const` keeps the field names literal, so that `item[paper.field]` in the template passes
   * the type check.
   */
  readonly papers = [
    { label: '材料送检单', field: 'materialSubmissionForm' },
    { label: '出厂合格证', field: 'factoryCertificate' },
  ] as const;
  /**
   * The arrow function puts off reading `station` and `item` until `load()` runs. Until a value
   * with a non-empty code arrives, the template falls back to `item.qrCode`.
   */
  readonly findings = loader(() => this.station.findings(this.item));
  readonly columns: ReportColumns<MaterialTestReport> = [
    { title: '报告编号', text: (report) => report.reportNumber, width: 104 },
    { title: '样品名称', text: (report) => report.sampleName, width: 96 },
    {
      title: '结论',
      text: (report) => reportResultNames[report.reportResult],
      // Number() lets a code that comes as text, such as "2", compare equal to the numeric one.
      warns: (report) => Number(report.reportResult) === WitnessStatus.Fail,
      width: 60,
    },
    { title: '报告', text: () => '查看', tap: (report) => this.onPdf(report), width: 56 },
  ];

  ngOnInit(): void {
    this.station = new WitnessStation(this.servers, this.engineeringItem);
    // Without a configured station this stays undefined, and the papers then show their labels
    // with neither photos nor the placeholder.
    if (this.station.isConfigured) this.redirectUrl = this.station.server.address;
    // Has to come after `station` is assigned, since the loader calls `station.findings`.
    this.findings.load();
  }

  onPdf(report: MaterialTestReport): void {
    // The DestroyRef is passed explicitly because a tap runs outside an injection context. If the
    // user leaves the page while the address is being fetched, the subscription ends and no PDF
    // page is pushed over the one he went to.
    this.opening
      .run(() => this.station.reportAddress(report), { busy: '加载中...', failed: '报告加载失败，请重试' })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((externalUrl) =>
        this.nav.push(() => import('@app/media/pdf/external-document-detail-pdf.component'), {
          externalUrl,
          name: report.reportNumber,
        }),
      );
  }
}
