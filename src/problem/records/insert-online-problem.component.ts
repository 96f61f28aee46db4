/*
 * Shows a mark read-only and closes with the keys of its detail, or with nothing on cancel.
 * `ngOnInit` flattens `params` into `data` once, and the template and `gotoDetail` read from that.
 * The responsible company isn't part of the mark: it arrives by an event, and its row shows a dash
 * until then.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { enterpriseOf } from '@app/api/region-ids';
import { Navigator } from '@app/core/navigator';
import { markLevelLabel } from '@app/core/problems/problem-labels';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { listen } from '@app/widgets/listen';
import { PageHeader } from '@app/widgets/page-header.component';

/**
 * All fields are optional, so whoever reads a mark has to cope with gaps, as `readMark` and the
 * template do.
 */
export interface OnlineMark {
  batchId?: string;
  markId?: string;
  uuid?: string;
  isClose?: boolean | number;
  /** `MarkLevel` */
  danger?: number;
  description?: string;
  /** In days. */
  timeLimit?: number | string;
  region?: { id: string; fullName?: string };
  targets?: { id: string; name: string }[];
  /**
   * Preferred for the photos when given, but their row appears only if `readMark` can also compose
   * a group from the other keys.
   */
  groupId?: string;
}

/** Shows a mark of a batch, and hands its keys to the opener when the user wants the detail. */
@Component({
  selector: 'insert-online-problem',
  imports: [IonButton, IonContent, IonFooter, PageHeader, RemarkImagesCameraComponent],
  template: `
    <page-header title="问题标记" />
    <ion-content>
      <div class="list">
        <div class="field">
          <span>部位</span>
          <span>{{ data.regionName }}</span>
        </div>
        <div class="field">
          <span>检查项</span>
          <span>{{ data.tagertName }}</span>
        </div>
        <div class="field">
          <span>类型</span>
          <span>{{ data.dangerName }}</span>
        </div>
        <div class="field">
          <span>整改时限</span>
          <span>{{ data.timeLimit ? data.timeLimit + '天' : '-' }}</span>
        </div>
        <div class="field">
          <span>状态</span>
          <span>{{ data.isClose ? '已关闭' : '未关闭' }}</span>
        </div>
        <div class="field">
          <span>责任单位</span>
          <span>{{ resCompany || '-' }}</span>
        </div>
        <div class="field">
          <span>描述</span>
          <span>{{ data.description || '-' }}</span>
        </div>
        @if (data.groupId) {
          <div class="field">
            <span>照片</span>
            <images-camera [group]="params.groupId || data.groupId" [isView]="true" />
          </div>
        }
      </div>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="cancel()">取消</ion-button>
      <ion-button (click)="gotoDetail()">查看详情</ion-button>
    </ion-footer>
  `,
})
export default class InsertOnlineProblemComponent implements OnInit {
  params: OnlineMark = {};

  /**
   * Filled once from `params`; a later change to `params` doesn't reach it.
   */
  data!: ReturnType<typeof readMark>;
  resCompany = '';

  private readonly nav = inject(Navigator);

  constructor() {
    // Registered on construction, so an event that is sent before `ngOnInit` counts too. A later
    // event replaces the company.
    listen('selectResCompany', ({ resCompany }: { resCompany: string }) => (this.resCompany = resCompany));
  }

  ngOnInit(): void {
    this.data = readMark(this.params);
  }

  gotoDetail(): void {
    // The keys change names on the way out: `uuid` becomes `current` and `batchId` becomes `id`.
    // Only the first target is passed on, and its id is undefined when the mark has none.
    const { uuid: current, batchId: id, regionId, targets } = this.data;
    this.nav.close({ items: { current, id, regionId, targetId: targets?.[0]?.id } });
  }

  /** The pages leave no trace in the web view's history: a step back in it would leave the app. */
  cancel(): void {
    // Closing without a value is what sets this apart from `gotoDetail`, which answers an object
    // with `items`.
    this.nav.close();
  }
}

function readMark(mark: OnlineMark) {
  const { batchId, markId, region, targets, danger } = mark;
  // The empty text keeps the word "undefined" out of the group composed below.
  const uuid = mark.uuid ?? '';
  // The mark is spread first so that the derived fields win, `groupId` among them. Batch b,
  // enterprise e, region r, mark m and uuid u give the group "bermu"; the order is part of the
  // key, so changing it would point to other photos. Without a batch, mark or region the group is
  // undefined and the photo row is left out.
  return {
    ...mark,
    uuid,
    regionId: region?.id,
    regionName: region?.fullName,
    tagertName: targets?.[0]?.name,
    dangerName: markLevelLabel(danger),
    groupId: batchId && markId && region ? batchId + enterpriseOf(region.id) + region.id + markId + uuid : undefined,
  };
}
