/*
 * Shows the chosen warnings with one text field and a photo list per task, and ends them in one of
 * three ways that all run through `close`. Loading the warnings also fills `groups` and decides
 * whether text and photos are required. A disposal or an error report sends the photos first, then
 * writes the text to each task, and deletes the messages last, so a failure before that leaves
 * every message in place for another try. Marking as read goes straight to the deletion.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { lastValueFrom, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { fileAddress } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { TaskStatus, type PushMessage } from '@app/api/v2/messages/push.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { confirmReading, confirmWithoutRecord, SOME_WITHOUT_RECORD } from '../confirmations';
import { AttachmentPanel, type TitledGroup } from './attachment-panel.component';
import { hasRecord, isMinor, loadWarnings, missingOf, storeHandling } from './warning';
import { WarningInfo } from './warning-info.component';

/** So many warnings a toast names: more would fill the screen. */
const NAMED = 2;

/** Closes warnings: with a disposal, as wrong, or as read. Their messages go only when text and photos have arrived. */
@Component({
  selector: 'warning-disposal',
  imports: [AttachmentPanel, FormsModule, IonButton, IonContent, IonFooter, LoadState, PageHeader, WarningInfo],
  template: `
    <page-header title="预警处置" (back)="leave()">
      @if (warnings.hasAnswer) {
        <ion-button (click)="openFiles()">相关文件</ion-button>
      }
    </page-header>
    <ion-content>
      @for (warning of warnings.value; track warning.message.id) {
        <warning-info [of]="warning" />
      }
      @if (groups.length) {
        <div class="list">
          <label class="field stacked" [class.required]="!areMinor">
            <span>处置情况</span>
            <textarea placeholder="请输入" [(ngModel)]="processContent"></textarea>
          </label>
        </div>
        <div class="sub-title">处置附件</div>
        <attachment-panel [fzimglist]="groups" (counted)="photoCounts.set($event.group, $event.imageLength)" />
      }
      <load-state [of]="warnings" />
    </ion-content>
    @if (warnings.hasAnswer) {
      <ion-footer class="bottom-bar">
        <ion-button fill="outline" (click)="presentPrompt()">错误反馈</ion-button>
        @if (groups.length) {
          <ion-button fill="outline" (click)="markedRead()">标记已读</ion-button>
          <ion-button (click)="submit()">提交</ion-button>
        }
      </ion-footer>
    }
  `,
})
export default class WarningDisposalPage implements OnInit {
  navData!: { items: PushMessage[] };

  processContent = '';
  /** None when no warning has a record, which could hold a disposal. */
  groups: TitledGroup[] = [];
  areMinor = false;
  readonly photoCounts = new Map<string, number>();

  @ViewChild(AttachmentPanel) private readonly panel?: AttachmentPanel;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly uploads = inject(PendingUploads);
  private readonly sending = sender();
  private readonly changes = new UnsavedChanges();
  private remarks = '';

  readonly warnings = loader(
    () =>
      loadWarnings(this.api, this.navData.items).pipe(
        tap((warnings) => {
          // Messages can share a task, so the map leaves one entry per group, titled by the last
          // message: tasks a, b, a give two groups. Messages without a task have an empty group
          // and are filtered out, as nothing could hold their photos.
          const titles = new Map(warnings.map(({ group, message }) => [group, message.title]));
          this.groups = Array.from(titles, ([group, TipsMessage]) => ({ group, TipsMessage })).filter(
            ({ group }) => group,
          );
          // A single warning of another level makes this false, and so does a missing level:
          // `Number(undefined)` is NaN, not 3.
          this.areMinor = warnings.every(({ task }) => isMinor(task));
        }),
      ),
    [],
  );

  ngOnInit(): void {
    this.warnings.load();
    this.changes.watch(() => this.processContent);
  }

  leave(): void {
    // Photos do not show in the watched text, so the panel's unkept ones are reported separately.
    // Without a panel this is false.
    this.changes.leave('所填内容尚未提交，是否放弃？', of(!!this.panel?.added.length));
  }

  openFiles(): void {
    this.nav.push(() => import('./warning-files.component'), { navData: this.navData });
  }

  submit(): void {
    // The number is the place among all messages, counted from 1, not among those without a
    // record. If the second and fourth lack one, the toast says 第2条 and 第4条.
    const others = this.navData.items.flatMap((message, index) =>
      hasRecord(message) ? [] : `第${index + 1}条“${message.title}”`,
    );
    // With `NAMED` at 2, three such warnings give two titles and 等3条, while two give both titles
    // and no addition.
    const more = others.length > NAMED ? `等${others.length}条` : '';
    if (others.length) return toast(`${others.slice(0, NAMED).join('、')}${more}没有处置记录，只能错误反馈`);
    // A group that has reported no count has 0 photos, which is enough to hold back a warning
    // above the third level. Messages of the same task share one count.
    const missing = missingOf(
      this.processContent,
      this.warnings.value.map(({ task, group }) => ({ task, imageLength: this.photoCounts.get(group) ?? 0 })),
    );
    // When all warnings are of the third level the text may be empty; the tasks still get the
    // status `Read`.
    if (missing) toast(missing);
    else this.close({ text: this.processContent.trim(), status: TaskStatus.Read });
  }

  /** Reports the warnings as wrong. */
  presentPrompt(): void {
    const { items } = this.navData;
    // Without any record there is no place for a remark, so the messages are only deleted, after a
    // question. In a mixed selection the prompt says so, and `storeHandling` passes over those
    // without a record.
    if (!items.some(hasRecord)) return void confirmWithoutRecord(this.dialogs).subscribe(() => this.close());
    this.dialogs
      .prompt([{ name: 'remarks', placeholder: '错误反馈备注', value: this.remarks }], {
        header: '请输入错误反馈备注',
        message: items.every(hasRecord) ? '' : SOME_WITHOUT_RECORD,
        ok: '提交',
      })
      .subscribe(({ remarks }) => {
        // Remembered so that a prompt opened again, say after a failed sending, starts with the
        // last remark.
        this.remarks = remarks.trim();
        if (this.remarks) this.close({ text: this.remarks, status: TaskStatus.Disputed });
        else toast('请先输入错误反馈备注');
      });
  }

  markedRead(): void {
    if (!this.areMinor) return toast('仅三级预警可以标位已读');
    // `close` without a handling sends neither text nor photos, so the question mentions the loss
    // if either is there.
    const loss = this.processContent.trim() || this.panel?.added.length ? '所填内容不会提交，' : '';
    confirmReading(this.dialogs, '三级预警标记', loss).subscribe(() => this.close());
  }

  private close(handling?: { text: string; status: number }): void {
    const { items } = this.navData;
    this.sending
      .run(
        async (step) => {
          // The order matters. Texts are stored only after the photos went through, and a group is
          // kept only after its task was stored: from then on the panel no longer removes its
          // photos when it is destroyed. If a later task fails, the earlier ones stay kept, and a
          // second try does not double their text.
          if (handling) {
            await this.sendPhotos();
            for (const message of items) {
              await storeHandling(this.api, message, handling.text, handling.status);
              this.panel?.keep(message.extrasContent.taskId ?? '');
            }
          }
          for (const { id } of items) await step(`delete ${id}`, () => this.api.push.deleteMessage(Number(id)));
        },
        { done: '提交成功' },
      )
      .subscribe(() => {
        Velmor.events.emit('msg-refresh-send', { type: 'success' });
        Velmor.events.emit('msg:readed', {});
        this.nav.close();
      });
  }

  /** Waits for the photos that are on their way, and sends again those that did not get through. */
  private async sendPhotos(): Promise<void> {
    const { uploads, groups } = this;
    const addressOf = ({ uniqueId }: FileRecord) => UrlEncryption.encryption(fileAddress(Velmor.file, uniqueId));
    // Takes only uploads of the groups on this page, one after another. A rejection ends the loop
    // and, through `close`, keeps the texts and the deletions from starting.
    for (const photo of await lastValueFrom(uploads.ofGroup((name) => groups.some(({ group }) => group === name)))) {
      await lastValueFrom(uploads.settled(photo));
      await lastValueFrom(uploads.send(photo, Velmor.file, addressOf));
    }
  }
}
