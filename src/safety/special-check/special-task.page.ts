/*
 * Shows one special check task with its attendees and libraries, and lets the user change who
 * attends, open a library or record that the check does not concern the project. Attendees,
 * progress and the list come from the local store: read() loads them as one set and replaces
 * matterAttendUsers, matter and isReady along the way. Changes go into the store first and reach
 * the view afterwards. task and local must be set before the first load, as they are used
 * unchecked.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { RETURNED, type SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { TreeChipsComponent } from '@app/widgets/tree/tree-chips.component';
import { pickFrom } from '../check-items/pick-from';
import { SaveMode, saveModeOf, type Attendee, type LocalSpecialCheck } from './local-special-check';

/**
 * isCheck is worked out anew on each read from the stored matter; it is no part of the library
 * record itself.
 */
type ShownLibrary = LibraryRecord & { isCheck: number };

/** One downloaded task: who attends, and how far each of its libraries is answered. */
@Component({
  selector: 'special-task',
  imports: [IonButton, IonContent, IonFooter, LoadState, PageHeader, TreeChipsComponent],
  template: `
    <page-header [title]="task.taskName"><ion-button (click)="pdf()">下载</ion-button></page-header>
    <ion-content>
      <div class="list">
        <div class="field">
          <span>项目</span>
          <span>{{ task.projectName }}</span>
        </div>
        @if (task.shipState === returned) {
          <button class="row status fail" (click)="seeremark()">(点击查看退回原因)</button>
        }
        <button class="field arrow" (click)="chooseAttending()">
          <span>检查人员</span>
          <span class="placeholder">添加</span>
        </button>
      </div>
      <tree-chips [chips]="matterAttendUsers" (remove)="delItem($event)" />
      <div class="sub-title">检查项目</div>
      <div class="list">
        @for (library of libraries.value; track library.id) {
          <button class="row arrow" (click)="goto(library)">
            <span class="text">{{ library.name }}</span>
            @if (library.isCheck === modes.Stashed) {
              <span class="tag waiting">检查中</span>
            } @else if (library.isCheck === modes.Submitted) {
              <span class="tag pass">已检查</span>
            }
          </button>
        }
      </div>
      <load-state [of]="libraries" empty="暂无检查项目，请刷新任务" />
      @if (matter?.description; as reason) {
        <p class="form-hint">已记录为不涉及：{{ reason }}</p>
      }
      <p class="form-hint">{{ isReady ? '请返回任务列表，点击“完成”上传。' : '每个检查项目都保存后才能上传。' }}</p>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="feedback()">不涉及此次专项检查?</ion-button>
    </ion-footer>
  `,
})
export default class SpecialTaskPage {
  task!: SpecialCheckTask;
  local!: LocalSpecialCheck;

  /**
   * Stands until read() finds other attendees. A user must be signed in when the page is created,
   * as this initialiser dereferences it at once. The id becomes text because attendees are
   * compared by string ids.
   */
  matterAttendUsers: Attendee[] = [{ id: String(Velmor.user!.id), name: Velmor.user!.displayName }];
  /**
   * Undefined as long as no check is stored for the task.
   */
  matter?: MatterRecord;
  isReady = false;
  /**
   * The arrow puts off the use of local until a load runs; it is not yet set while the fields are
   * initialised.
   */
  readonly libraries = loader(() => this.read(), []);

  /**
   * A template reaches only members of its class, hence fields for these two imported constants.
   */
  protected readonly modes = SaveMode;
  protected readonly returned = RETURNED;
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();

  ionViewWillEnter(): void {
    // Entering happens again on the way back from a library's page, so the tags and the hint
    // follow what was saved there.
    this.libraries.reload();
  }

  goto(item: LibraryRecord): void {
    const { task, local, matterAttendUsers } = this;
    this.nav.push(() => import('./entry/special-check-list.page'), { task, local, item, matterAttendUsers });
  }

  /** The record sheet as the server has it. */
  pdf(): void {
    const { id, projectId } = this.task;
    const exporting = () =>
      this.api.safe.exportProfessionalCheckReportDetail(Velmor.enterpriseId, null, id, projectId, 'PDF');
    this.sending
      .run(exporting, { failed: '下载失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  /** Why the supervisor has sent it back. */
  seeremark(): void {
    // An empty remark gives way to the substitute text too, not just a missing one.
    this.dialogs.alert(this.task.remark || '监督员未填写退回原因', '退回原因');
  }

  chooseAttending(): void {
    const attending = this.matterAttendUsers;
    // Present attendees are put before the unit members, so someone who is in no unit is still on
    // offer. The picker opens once the units have been read, and gets the present ids as one text:
    // attendees 7 and 12 give '7,12'.
    this.local.LocalPartnerUser.findAll()
      .pipe(
        map((units) => units.flatMap(({ members }) => members ?? [])),
        map((members) => members.map(({ accountNumber, name }) => ({ id: String(accountNumber), name }))),
        concatMap((people) =>
          pickFrom(this.nav, '检查人员', [...attending, ...people], attending.map(({ id }) => id).join(), true),
        ),
      )
      .subscribe({ next: (people) => this.setAttending(people), error: notLoaded() });
  }

  delItem({ id }: Attendee): void {
    // Builds a new array, so the person stays in matterAttendUsers until the write has gone
    // through.
    this.setAttending(this.matterAttendUsers.filter((person) => person.id !== id));
  }

  /** Records that the project is not concerned; it goes up like any check. */
  feedback(): void {
    const { local, task, matterAttendUsers } = this;
    // Warns only where something would be lost: without a matter, or with one that has no
    // libraries, the message is empty.
    const message = this.matter?.libraries.length ? '已录入的检查内容和照片将被清除。' : '';
    // The reason is saved on a check, so one is opened first, with the attendees as they stood
    // when the dialog was called up.
    const save = async (reason: string) => {
      const check = await firstValueFrom(local.openCheck(task, this.auth.getRoleType(), matterAttendUsers));
      await local.saveNotInvolved(check, reason);
    };
    // A reason made of blanks trims to nothing and is refused with a toast.
    const accepts = ({ reason }: { reason: string }) => {
      if (!reason.trim()) toast('请输入不涉及的原因');
      return !!reason.trim();
    };
    // Saving starts once the prompt has been answered. The reason is trimmed again because accepts
    // only tests it; the reload then brings the stored reason into view.
    this.dialogs
      .prompt([{ name: 'reason', placeholder: '请输入不涉及的原因' }], {
        header: '不涉及此次专项检查',
        message,
        accepts,
      })
      .pipe(concatMap(({ reason }) => this.sending.run(() => save(reason.trim()), { failed: '保存失败' })))
      .subscribe(() => this.libraries.reload());
  }

  private setAttending(people: Attendee[]): void {
    // The store comes first: if the write fails, the attendees shown remain what they were.
    this.sending
      .run(() => this.local.saveAttending(people), { failed: '保存失败' })
      .subscribe(() => {
        this.matterAttendUsers = people;
        this.libraries.reload();
      });
  }

  private read(): Observable<ShownLibrary[]> {
    const { local } = this;
    // forkJoin answers once all four reads have completed, so list, attendees and readiness belong
    // together; a single failure fails the whole load.
    return forkJoin([local.libraries.findAll(), local.storedCheck(), local.isReady(), local.attendingNext()]).pipe(
      map(([libraries, check, isReady, next]) => {
        const attending = check?.matter.attendUsers?.map(({ userId, userName }) => ({ id: userId, name: userName }));
        // The attendees of the stored check win, then what attendingNext() gives, then those
        // already shown. Only null or undefined falls through, so a stored empty list stays empty.
        this.matterAttendUsers = attending ?? next ?? this.matterAttendUsers;
        // Must be set before the libraries are mapped below, where saveModeOf reads it. Without a
        // stored check it is cleared.
        this.matter = check?.matter;
        this.isReady = isReady;
        return libraries.map((library) => ({ ...library, isCheck: saveModeOf(this.matter, library.id) }));
      }),
    );
  }
}
