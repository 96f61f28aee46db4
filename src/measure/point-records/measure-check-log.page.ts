/*
 * Draws the steps taken on a record as a timeline. The entries are handed in by the opener, and
 * nothing is loaded here: `ngOnInit` takes the list out of its wrapper and the template walks
 * through it in the given order, accenting the last step. The empty state needs a list of length
 * 0; a missing list shows neither steps nor empty state.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

export interface CheckLogEntry {
  creationTime?: string;
  creatorUserName?: string;
  enterpriseName?: string;
  /** The action. */
  status: number;
  /** 4 ends the history. */
  passStatus?: number;
  /** The group of its photos. */
  groupId?: string;
  /** One that holds a "{" is data, not a text for the user. */
  remark?: string;
}

/**
 * Looked up by the whole status, not bit by bit: 4 finds its name, while a sum such as 3 finds
 * none and leaves the step without a label.
 */
const actionNames: Record<number, string> = {
  1: '提交整改',
  2: '退回整改',
  4: '关闭问题',
  8: '无法整改',
  16: '反馈错误',
  32: '分工配置',
  64: '确认无法整改',
  128: '确认整改完成',
  1024: '问题创建',
};

/** What has been done about a record, step by step. */
@Component({
  selector: 'measure-check-log',
  imports: [EmptyState, ImagesCameraComponent, IonContent, PageHeader, TimelineEntry],
  template: `
    <page-header title="检查日志" (back)="close()" />
    <ion-content class="plain">
      <div>
        @for (entry of recordList; track $index) {
          <timeline-entry
            [time]="entry.creationTime"
            [actor]="actorOf(entry)"
            [label]="actionNames[entry.status]"
            [isAccented]="$last"
            [isClosing]="entry.passStatus === 4"
          >
            @if (entry.groupId) {
              <images-camera [group]="entry.groupId" [local]="local" [isView]="true" />
            }
            @if (entry.remark && !entry.remark.includes('{')) {
              <p>备注：{{ entry.remark }}</p>
            }
          </timeline-entry>
        }
      </div>
      @if (recordList?.length === 0) {
        <empty-state />
      }
    </ion-content>
  `,
})
export default class MeasureCheckLogPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, which reads through it unchecked; the `checkLog` inside may be
   * missing.
   */
  detailsDataList!: { checkLog?: CheckLogEntry[] };
  /** Holds the photos of the steps that were recorded on this phone. */
  local?: LocalBizModule;

  recordList?: CheckLogEntry[];

  /**
   * Templates see only members of the class, so the module's constant is passed on here.
   */
  protected readonly actionNames = actionNames;
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.recordList = this.detailsDataList.checkLog;
  }

  actorOf({ creatorUserName, enterpriseName }: CheckLogEntry): string {
    // Filtering before joining drops the dash along with an empty part: both names give
    // "user-enterprise", one gives just that name, none gives ''.
    return [creatorUserName, enterpriseName].filter(Boolean).join('-');
  }

  close(): void {
    this.nav.close();
  }
}
