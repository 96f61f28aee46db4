/*
 * Shows one general message, marks it read on opening, and lets the user delete it or write a
 * description for its task. The message is displayed from the navigation data at once, while the
 * task is loaded separately and only if there is a task id. Every way out goes through back(),
 * which tells the rest of the app and closes the page a single time.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, tap } from 'rxjs';
import { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { confirmDeletion } from '../confirmations';
import { loadTask } from '../warnings/warning';
import { MessageText } from './message-text.component';

/** One general message, which is read by being opened. */
@Component({
  selector: 'push-message-detail',
  imports: [IonButton, IonContent, LoadState, MessageText, PageHeader],
  template: `
    <page-header title="消息详情" (back)="back()"><ion-button (click)="deletemsg()">删除</ion-button></page-header>
    <ion-content>
      <message-text [of]="navData.content" />
      @if (task.value; as task) {
        <div class="card">
          <button class="field arrow" (click)="goDes()">
            <span>描述</span>
            <span [class.placeholder]="!task.processContent">{{ task.processContent || '请输入' }}</span>
          </button>
        </div>
      }
      <load-state [of]="task" />
    </ion-content>
  `,
})
export default class PushMessageDetailPage implements OnInit {
  navData!: { msgId: PushMessage['id']; taskId?: string; content: PushMessage };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /**
   * Closing the page makes it leave, and leaving calls back() again. The flag is set before the
   * event and the close, so that second call returns at once and neither is repeated.
   */
  private isClosed = false;

  /** Keeps the description. */
  readonly task = loader(() => loadTask(this.api, this.navData.content));

  ngOnInit(): void {
    this.yidu();
    // Without a task id the loader is never started, so the description field stays hidden.
    if (this.navData.taskId) this.task.load();
  }

  /** The tab shows its list again when the user comes back to it. */
  ionViewDidLeave(): void {
    this.back();
  }

  /** Marks the message read. */
  yidu(): void {
    this.api.push.checkMessage(this.navData.msgId).subscribe({ error: Velmor.error() });
  }

  back(): void {
    if (this.isClosed) return;
    this.isClosed = true;
    Velmor.events.emit('msg:readed');
    this.nav.close();
  }

  deletemsg(): void {
    // Wrapped in a function so that the request is created only after the user has confirmed.
    const send = () => this.api.push.deleteMessage(this.navData.msgId);
    confirmDeletion(this.dialogs)
      .pipe(concatMap(() => this.sending.run(send, { done: '删除成功', failed: '删除失败' })))
      .subscribe(() => this.back());
  }

  goDes(): void {
    // The assertion holds because the button that leads here is rendered only while the task has a
    // value. That also implies a task id, as the task is loaded only with one.
    const task = this.task.value!;
    const store = (processContent: string) =>
      this.api.push.patchMessageExtendsById(this.navData.taskId!, { processContent });
    openPicker(this.nav, 'DescriptionInputPage', { des: task.processContent })
      .pipe(
        tap((text) => (task.processContent = text)),
        concatMap((text) => this.sending.run(() => store(text), { done: '保存成功', failed: '保存失败' })),
      )
      .subscribe();
  }
}
