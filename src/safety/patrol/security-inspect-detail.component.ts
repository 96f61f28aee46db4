/*
 * Shows a patrol record that the opener hands over whole, so nothing is requested for the fields
 * or the list of problems. A tap on a problem leads on to its log, which is loaded there by the
 * problem's id. A patrol without problems gets a placeholder row, and its pictures are then headed
 * as attachments instead of problem photos.
 */
import { DatePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { PatrolProblem, PatrolRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { situationText } from './patrol-texts';

/** One patrol: what it found, and its photos. */
@Component({
  selector: 'security-inspect-detail',
  imports: [DatePipe, ImagesCameraComponent, IonContent, PageHeader],
  template: `
    <page-header title="问题详情" />
    <ion-content>
      <div class="list">
        <div class="field">
          <span>位置</span>
          <span>{{ data.regionName }}</span>
        </div>
        <div class="field">
          <span>巡查人</span>
          <span>{{ data.creatorUserName }}</span>
        </div>
        <div class="field">
          <span>巡查时间</span>
          <span>{{ data.creationTime | date: 'yyyy-MM-dd HH:mm' }}</span>
        </div>
        <div class="field">
          <span>检查情况</span>
          <span>{{ situationText(data) }}</span>
        </div>
      </div>
      <div class="sub-title">问题清单</div>
      <div class="list">
        @for (problem of data.details; track $index) {
          <button class="row arrow" (click)="viewLog(problem)">
            <span class="text">
              {{ $index + 1 }}、{{ problem.targetName }}
              <small>{{ problem.accountabilityUnitName }} {{ problem.liabilityName }}</small>
            </span>
            <small>日志</small>
          </button>
        } @empty {
          <div class="row disabled">本次巡查未发现问题</div>
        }
      </div>
      <div class="sub-title">{{ data.details?.length ? '问题照片' : '附件' }}</div>
      <div class="list ion-padding"><images-camera [group]="data.groupId" [isView]="true" /></div>
    </ion-content>
  `,
})
export default class SecurityInspectDetailComponent {
  /**
   * Must be set by whoever opens the page: the template reads its fields without a guard, so the
   * first rendering would throw without it.
   */
  data!: PatrolRecord;

  /**
   * A template reaches only members of its class, so the imported function is repeated here as a
   * field.
   */
  protected readonly situationText = situationText;
  private readonly nav = inject(Navigator);

  /**
   * Passes on the id alone; the log page fetches the steps itself.
   */
  viewLog({ id }: PatrolProblem): void {
    this.nav.push(() => import('./security-record-log.component'), { id });
  }
}
