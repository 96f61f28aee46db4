/*
 * Shows who measured and when, above the list of values. It only displays what the opener hands in
 * and loads nothing; the rows and their way to the log come from `PointTargets`.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import type { PointTarget } from './point-checks';
import { PointTargets } from './point-targets.component';

/** A modal with the values that one person has recorded at a point. */
@Component({
  selector: 'point-target-values-popup',
  imports: [DatePipe, IonContent, PageHeader, PointTargets],
  template: `
    <page-header [title]="libaray?.name ?? '测量记录'" />
    <ion-content>
      <div class="list">
        <div class="field">
          <span>测量人</span>
          <span>{{ man }}</span>
        </div>
        <div class="field">
          <span>测量时间</span>
          <span>{{ createtime | date: 'yyyy-MM-dd' }}</span>
        </div>
      </div>
      <div class="sub-title">测量值</div>
      <div class="list"><point-targets [targets]="targets" [geomeryPointId]="geomeryPointId" /></div>
    </ion-content>
  `,
})
export default class PointTargetValuesPopupPage {
  targets: PointTarget[] = [];
  /**
   * Optional: the page of a point opens the modal without it, and the title is then '测量记录'.
   */
  libaray?: { name: string };
  createtime?: string;
  man?: string;
  /**
   * Passed through to the rows, which need it to open the log of a value at its point.
   */
  geomeryPointId?: string;
}
