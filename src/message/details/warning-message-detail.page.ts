/*
 * Shows one notice with its files and marks it read on opening. The text comes from the task where
 * there is one and from the message otherwise, and until the loader has a value the message in the
 * navigation data is shown. Other parts of the app learn of reading and deleting through events,
 * which are sent before the page closes.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, map, of } from 'rxjs';
import { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { FileLists } from '../file-lists.component';
import { filesOf } from '../task-files';
import { MessageText } from './message-text.component';

/** One notice with its files, which is read by being opened. */
@Component({
  selector: 'warning-message-detail',
  imports: [FileLists, IonButton, IonContent, LoadState, MessageText, PageHeader],
  template: `
    <page-header title="通知详情" (back)="back()"><ion-button (click)="presentPrompt()">删除</ion-button></page-header>
    <ion-content>
      @if (data.value ?? navData.content; as text) {
        <message-text [of]="text" />
      }
      @if (data.value; as notice) {
        <message-file-lists [of]="notice" />
      }
      <load-state [of]="data" />
    </ion-content>
  `,
})
export default class WarningMessageDetailPage implements OnInit {
  /** The message as `content` can be read without a connection. */
  navData!: { msgId: PushMessage['id']; taskId?: string; content?: PushMessage; checked?: boolean };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();

  readonly data = loader(() => {
    const { taskId, content: message } = this.navData;
    // Without a task id no request for a task is made: null goes down the same path, the files are
    // looked up for an empty object, and the texts come from the message alone.
    return (taskId ? this.api.push.getMessageExtendsById(taskId) : of(null)).pipe(
      concatMap((task) =>
        filesOf(this.api, task ?? {}).pipe(
          map((files) => ({
            ...files,
            title: task?.title || message?.title,
            content: task?.content || message?.content,
            creationTime: task?.creationTime || message?.creationTime,
          })),
        ),
      ),
    );
  });

  ngOnInit(): void {
    // Loading and marking as read run side by side, so neither waits for the other and a notice
    // whose files fail to load can still be marked.
    this.data.load();
    this.yidu();
  }

  /** Marks the notice read. */
  yidu(): void {
    this.api.push.checkMessage(this.navData.msgId).subscribe({
      // The flag and the refresh wait for the server's answer, so a failed request leaves the
      // notice unread here.
      next: () => {
        this.navData.checked = true;
        Velmor.events.emit('msg-refresh-send');
      },
      error: Velmor.error(),
    });
  }

  /** Deletes the notice. */
  presentPrompt(): void {
    // The id may be typed otherwise in the navigation data and is made a number for the request.
    // The events and the close follow only when the run emits.
    this.sending
      .run(() => this.api.push.deleteMessage(Number(this.navData.msgId)), { done: '删除成功', failed: '删除失败' })
      .subscribe(() => {
        Velmor.events.emit('msg-refresh-send', { type: 'success' });
        Velmor.events.emit('msg:readed', {});
        Velmor.events.emit('msg-refresh-send');
        this.nav.close();
      });
  }

  back(): void {
    Velmor.events.emit('msg:readed');
    this.nav.close();
  }
}
