/*
 * Enters one day's work: a date, a video, photos and three kinds of papers. `ngOnInit` sets up a
 * draft, which the date field changes and whose group names tell the cameras where their files
 * belong. `ok` answers with the draft once video and date are there, leaving the saving to the
 * opener; `close` goes through `leavePage`. The draft is also registered with the opener's
 * changes, if given, where the opener looks for a visit that was cut off.
 */
import { Component, inject, ViewChild, ViewChildren, type OnInit, type QueryList } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { of } from 'rxjs';
import type { DangerousWorkRecord } from '@app/api/v2/safety/dangerous.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import type { FilesModule } from '@app/media/files/files-module';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DateField } from '@app/widgets/dates/date-field.component';
import { today } from '@app/widgets/dates/date-range';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import { leavePage } from '../leave-page';
import { newWorkRecord, NO_VIDEO, WORK_RECORD } from './work-record';

/**
 * The endings are appended to the record's `groupId`. The opener keeps files by that beginning
 * when it saves, so a paper whose group began otherwise would count as abandoned.
 */
const PAPERS = [
  { title: '检测报告', ending: '-testReport' },
  { title: '验收记录', ending: '-acceptanceRecord' },
  { title: '使用登记', ending: '-useRegistration' },
];

/** A day's work. Answers with the record; its attachments are in the package at once. */
@Component({
  selector: 'dangerous-project-work-record',
  imports: [DateField, ImagesCameraComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="作业记录" (back)="close()"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      <div class="list">
        <div class="field required">
          <span>作业时间</span>
          <date-field
            label="作业时间"
            [max]="date"
            [canClear]="false"
            [value]="draft.recordDate"
            (valueChange)="draft.recordDate = $event ?? ''"
          />
        </div>
        <div class="field required">
          <span>作业过程视频</span>
          <images-camera #video [group]="draft.groupId2" [local]="local" [sourceType]="videos" />
        </div>
        <div class="field">
          <span>作业照片</span>
          <images-camera [group]="draft.groupId" [local]="local" [sourceType]="photos" />
        </div>
        @for (paper of papers; track paper.ending) {
          <div class="field">
            <span>{{ paper.title }}</span>
            <images-camera [group]="draft.groupId + paper.ending" [local]="local" [sourceType]="photos" />
          </div>
        }
      </div>
    </ion-content>
  `,
})
export default class DangerousProjectWorkRecordComponent implements OnInit {
  local!: FilesModule;
  /** The sub-project's. */
  id!: string;
  library!: { id: string };
  /** None for a new one. */
  value?: DangerousWorkRecord;
  /** The changes of the weekly update, with which what is typed here is kept. */
  opener?: UnsavedChanges;

  draft!: DangerousWorkRecord;
  /**
   * The latest day that can be chosen; it is read once, when the page is made.
   */
  readonly date = today();

  protected readonly papers = PAPERS;
  protected readonly photos = PhotoSource.Camera | PhotoSource.Album;
  protected readonly videos = PhotoSource.Video;
  @ViewChild('video') private readonly video!: ImagesCameraComponent;
  /**
   * Five in all, the one for the video among them.
   */
  @ViewChildren(ImagesCameraComponent) private readonly cameras!: QueryList<ImagesCameraComponent>;
  private readonly nav = inject(Navigator);
  private readonly changes = new UnsavedChanges();

  ngOnInit(): void {
    // A copy, so that leaving without `ok` does not change the opener's record. It has the same
    // group names, so the cameras work on the same attachments.
    this.draft = this.value ? { ...this.value } : newWorkRecord(this.id, this.library.id);
    this.changes.watch(() => this.draft);
    if (this.opener) this.changes.keepWindow(this, 'draft', this.opener, WORK_RECORD);
  }

  ok(): void {
    if (!this.video.imgsContainer.length) return toast(NO_VIDEO);
    if (!this.draft.recordDate) return toast('请选择作业时间！');
    this.nav.close(this.draft);
  }

  /** The attachments of a record that is there already stay with it. */
  close(): void {
    // Attachments do not wait for `ok`, so a new record can leave some behind even when its fields
    // were not touched.
    const hasOrphans = !this.value && this.cameras.some(({ imgsContainer }) => imgsContainer.length > 0);
    leavePage(this.changes, of(hasOrphans));
  }
}
