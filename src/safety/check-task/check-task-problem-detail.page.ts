/*
 * Edits a copy of a problem, the draft, and sends it as a reply or a review. The rules make the
 * draft from the role and the problem's state, and show() derives from it which fields appear and
 * whether they are read-only. On saving, the draft is turned into the problem's next state, signed
 * with the current user and sent through CheckTaskApi, which compares the stored problem with the
 * one that was opened. The page closes after the sending has succeeded.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, of, type Observable } from 'rxjs';
import { CheckTaskRectifySituation, type CheckTask, type CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DateField } from '@app/widgets/dates/date-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender, type Step } from '@app/widgets/sender';
import { CheckTaskApi } from './check-task-api';
import { CheckTaskFacts } from './check-task-facts.component';
import { CheckTaskReplyComponent } from './check-task-reply.component';
import {
  draftOf,
  fieldsOf,
  freshReply,
  isPlanReview,
  isReplied,
  rectifies,
  situationLabels,
  submitted,
  type ReplyField,
} from './check-task-rules';

/** Where the contractor replies to a problem, and where the others review his reply. */
@Component({
  selector: 'check-task-problem-detail',
  imports: [
    CheckTaskFacts,
    CheckTaskReplyComponent,
    DateField,
    FormsModule,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    RemarkImagesCameraComponent,
  ],
  templateUrl: './check-task-problem-detail.page.html',
  styles: `
    .chips {
      padding: 0;
    }
    .lines {
      white-space: pre-line;
    }
  `,
})
export default class CheckTaskProblemDetailPage implements OnInit {
  task!: CheckTask;
  /**
   * Stays as it was opened: modify() compares the stored problem with it, so writing the form's
   * input here would make that comparison fail.
   */
  problem!: CheckTaskProblem;

  /**
   * The form's own copy. Replace it through show(), or the fields and the read-only flag no longer
   * match it.
   */
  draft!: CheckTaskProblem;
  fields: ReplyField[] = [];

  protected readonly service = inject(CheckTaskApi);
  protected readonly situations = situationLabels;
  protected readonly photoSources = PhotoSource.Camera | PhotoSource.Album;
  protected readonly verdicts = [
    { name: '合格', value: true },
    { name: '不合格', value: false },
  ];

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly auth = inject(AuthService);
  private readonly roleType = this.auth.getRoleType();
  private readonly sending = sender();

  private readonly changes = new UnsavedChanges();

  readonly isReviewer = !rectifies(this.roleType);
  /** The reply, or the plan, is only read. */
  isReplied = false;
  /** How many photos the new reply has. */
  photos = 0;

  ngOnInit(): void {
    this.show(draftOf(this.task, this.problem, this.roleType));
    // The function reads the field anew at each call, which matters because show() puts another
    // object in its place.
    this.changes.watch(() => this.draft);
  }

  /**
   * Judged by the draft and not by the opened problem, so it turns false once a reviewer has
   * replaced the plan: the state is still planned, but the situation no longer is.
   */
  get isPlanReview(): boolean {
    return isPlanReview(this.draft, this.roleType);
  }

  /** Asks for the reply's situation. Only the contractor may plan; another one's choice takes the plan's place. */
  selectState(): void {
    const choices = Object.values(CheckTaskRectifySituation)
      .filter((value) => !this.isReviewer || value !== CheckTaskRectifySituation.Planned)
      .map((value) => ({ text: situationLabels[value]!, value }));
    this.dialogs.choose(choices, '整改情况').subscribe((situation) => {
      // freshReply() clears the opinion together with the plan's fields, so what the reviewer has
      // typed is carried over by hand. Outside a plan review the draft keeps all its fields, and
      // changing the situation back brings the earlier input into view again.
      const { checkOpinion } = this.draft;
      const draft = this.isPlanReview
        ? { ...freshReply(this.task, this.problem, this.roleType), checkOpinion }
        : this.draft;
      // The chosen situation comes last, as a fresh reply starts with that of a finished
      // rectification.
      this.show({ ...draft, rectifySituation: situation });
    });
  }

  save(): void {
    this.dialogs
      .confirm('确认后提交成功', { header: '是否提交' })
      .pipe(concatMap(() => this.send(this.signed())))
      .subscribe(() => this.nav.close());
  }

  log(): void {
    this.nav.push(() => import('./check-task-problem-log.page'), { problem: this.problem });
  }

  leave(): void {
    // The number of photos is handed over separately, because adding one changes the count and not
    // the draft's group id.
    this.changes.leave(`${this.isReplied ? '确认' : '回复'}尚未提交，是否放弃？`, of(this.photos > 0));
  }

  /** The server logs each answer that it gets, also the same again. */
  private send(answer: CheckTaskProblem): Observable<unknown> {
    // The serialized answer is the step's key, so an edited draft gives another key. The last
    // function can find out whether an answer whose response was lost has been stored, since
    // posting it again would add a second log entry.
    const { service, task, problem } = this;
    const work = (step: Step) =>
      step(
        JSON.stringify(answer),
        () => service.modify(task, answer, problem),
        () => service.hasTaken(task, answer),
      );
    return this.sending.run(work, { done: '提交成功' });
  }

  private show(draft: CheckTaskProblem): void {
    this.draft = draft;
    this.isReplied = isReplied(draft, this.roleType);
    this.fields = fieldsOf(draft);
  }

  /**
   * submitted() works on a copy, so after a failed sending the form still holds what was typed.
   * The user's data come last to replace those of the previous answer, which the draft has
   * inherited; hasTaken() also recognises the answer by this phone number.
   */
  private signed(): CheckTaskProblem {
    const user = this.auth.current();
    return {
      ...submitted(this.draft, this.roleType),
      operateUserName: user?.name,
      operatePhoneNumber: user?.mobile,
      organizeName: user?.enterprises[0]?.name,
    };
  }
}
