import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { catchError, concatMap, forkJoin, map, of, tap, throwError, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServerIndex } from '@app/api/station/document-servers';
import {
  RectifyState,
  type ContentOperation,
  type DailyPlan,
  type PlanContent,
} from '@app/api/v2/progress/daily-plan.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { currentActor } from '../station/actor';
import { askToSubmit } from '../station/ask-to-submit';
import { dailyGroup } from '../station/file-groups';
import { hasArrived } from '../station/has-arrived';
import { RecordWithPhotos, sendOwed } from '../station/record-with-photos';
import { DailySupervisionApi } from './daily-supervision-api';
import { LocalSuperviseRectifyFiles } from './local-supervise-rectify-files';
import { isToRectify } from './rectify-state.pipe';

/** With which the station closed the problem, or returned it. */
const newestVerdict = (records: ContentOperation[]) =>
  records
    .filter(({ operateAction }) => operateAction === RectifyState.Closed || operateAction === RectifyState.Returned)
    .sort((one, other) => (other.operateDateTime ?? '').localeCompare(one.operateDateTime ?? ''))
    .at(0);

/** One problem of a daily-supervision plan, where the project tells how it has rectified it. */
@Component({
  selector: 'problem-view',
  imports: [FormsModule, IonButton, IonContent, IonFooter, PageHeader, RemarkImagesCameraComponent, StationLoadState],
  templateUrl: './inspection-problem-view.component.html',
})
export default class InspectionProblemViewComponent implements OnInit {
  document!: Pick<DailyPlan, 'id' | 'projectId'>;
  item!: PlanContent;

  /** Of the problem's own photos. */
  groupId = '';
  rectifydata: Partial<ContentOperation> = {};
  verificationdata: Partial<ContentOperation> = {};
  local!: LocalSuperviseRectifyFiles;

  private known?: ContentOperation[];
  private readonly nav = inject(Navigator);
  private readonly actor = currentActor();
  private readonly api = inject(Api);
  private readonly daily = inject(DailySupervisionApi);
  private readonly dialogs = inject(Dialogs);
  private readonly pending = inject(PendingUploads);

  protected readonly rectifying = new RecordWithPhotos();
  protected readonly changes = new UnsavedChanges();
  protected readonly webIndex = DocumentServerIndex.DailySupervision;
  protected readonly fileUrl = this.daily.fileUrl;

  /** When they cannot be read, the rectification still gets a group. */
  readonly records = loader(() =>
    this.daily.operations(this.ids).pipe(
      tap((records) => (this.known = records)),
      catchError((failure) => this.take([]).pipe(concatMap(() => throwError(() => failure)))),
      concatMap((records) => this.take(records)),
    ),
  );

  ngOnInit(): void {
    const { document, item } = this;
    this.groupId = dailyGroup(document.projectId, document.id, item.rangeId, item.id);
    this.local = new LocalSuperviseRectifyFiles(this.api, this.daily.server, item.id);
    sendOwed(this.local.files, this.pending);
    this.records.load();
  }

  get isOpen(): boolean {
    return isToRectify(this.item.rectifyState);
  }

  get isRectifiedBefore(): boolean {
    return !!this.rectifydata.operateAction;
  }

  viewLog(): void {
    this.nav.modal(() => import('./problem-log.component'), { item: this.ids });
  }

  rectifyStatus(operateAction: number): void {
    const { operateDescribe, fileGroup } = this.rectifydata;
    if (!operateDescribe) return this.dialogs.toast('请填写整改信息');
    const { id: operateUserId, name: operateUserName, mobile: operateUserPhone } = this.actor();
    const post = () =>
      this.daily
        .operate(this.ids, {
          ...{ operateAction, operateDescribe, fileGroup, operateUserId, operateUserName, operateUserPhone },
          operateDateTime: dayjs().format('YYYY-MM-DD'),
        })
        .pipe(tap(() => this.watchWords()));
    const isThis = (one: ContentOperation) => one.operateDescribe === operateDescribe && one.fileGroup === fileGroup;
    const find = () =>
      forkJoin([this.daily.plan(this.document.id), this.daily.operations(this.ids)]).pipe(
        map(([plan, records]) => {
          const isHandled = plan?.planContentDtos?.some(
            ({ id, rectifyState }) => id === this.item.id && !isToRectify(rectifyState),
          );
          return isHandled ? records.some(isThis) : !!this.known && hasArrived(isThis, records, this.known);
        }),
      );
    (this.rectifying.isRecordSent ? of(true) : askToSubmit(this.dialogs))
      .pipe(concatMap(() => this.rectifying.send(post, this.local, fileGroup!, find)))
      .subscribe(() => this.nav.close());
  }

  private get ids() {
    return { id: this.item.id, planId: this.document.id };
  }

  private watchWords(): void {
    this.changes.watch(() => this.rectifydata.operateDescribe || '');
  }

  private take(records: ContentOperation[]): Observable<unknown> {
    const first = (action: number) => records.find(({ operateAction }) => operateAction === action);
    const stored = first(RectifyState.ToVerify);
    const fileGroup = stored?.fileGroup || this.rectifydata.fileGroup || `${this.groupId}-${Velmor.uuid()}-zg`;
    return this.local.regroup(fileGroup).pipe(
      tap(() => {
        const typed = this.rectifydata.operateDescribe;
        this.rectifydata = { ...stored, fileGroup };
        this.watchWords();
        if (typed) this.rectifydata.operateDescribe = typed;
        this.verificationdata = newestVerdict(records) ?? {};
      }),
    );
  }
}
