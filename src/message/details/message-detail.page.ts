/*
 * Shows a list of messages in which the user ticks some and then marks them as read or deletes
 * them. The ticks are a set of the very objects in the data array, so both must be kept in step:
 * whatever leaves the array leaves the set too. Reading and deleting share one path, in which a
 * question is asked, the request runs through the sender, and the rows go once the server has
 * answered. Reading is one request for all ticked messages, while deletion sends one request per
 * message.
 */
import { DatePipe, SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concat, concatMap, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { TaskStatus, type PushMessage } from '@app/api/v2/messages/push.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { confirmDeletion, confirmReading } from '../confirmations';
import { SimpleMarkupPipe } from '../simple-markup.pipe';

const READ_ONLY_BUSINESS = 1;
const MARKED_BUSINESS = 4;

/** Several messages of one business, to be marked as handled or deleted together. */
@Component({
  selector: 'message-detail',
  imports: [
    ChoiceMark,
    DatePipe,
    EmptyState,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    MoreRows,
    PageHeader,
    SimpleMarkupPipe,
    SlicePipe,
  ],
  template: `
    <page-header title="消息详情" [hasBack]="false">
      <ion-button startButtons (click)="back()">取消</ion-button>
      @if (checkeds.size && checkeds.size === data.length) {
        <ion-button (click)="selectAlls()">取消全选</ion-button>
      } @else if (data.length) {
        <ion-button (click)="selectAll()">全选</ion-button>
      }
    </page-header>
    <ion-content>
      <div class="sub-title">已选择{{ checkeds.size }}条</div>
      <div class="list">
        @for (message of data | slice: 0 : more.shown; track message.id) {
          <button class="row" role="checkbox" [attr.aria-checked]="checkeds.has(message)" (click)="toggle(message)">
            <choice-mark [checked]="checkeds.has(message)" [several]="true" />
            @if (isMarked) {
              <ion-icon name="qv-info" />
            }
            <span class="text">
              {{ message.title }}
              <small>{{ message.creationTime | date: 'yyyy-MM-dd' }}</small>
              <small [innerHTML]="message.content | simpleMarkup"></small>
            </span>
          </button>
        }
      </div>
      <more-rows #more [of]="data.length" />
      @if (!data.length) {
        <empty-state icon="qv-xxi" />
      }
    </ion-content>
    @if (hasActions) {
      <ion-footer class="bottom-bar">
        <ion-button fill="outline" [disabled]="!checkeds.size" (click)="read()">标记已读</ion-button>
        <ion-button color="danger" [disabled]="!checkeds.size" (click)="deletelsit()">删除</ion-button>
      </ion-footer>
    }
  `,
})
export default class MessageDetailPage implements OnInit {
  /**
   * Must be set before ngOnInit, which looks at its first element. An empty array is allowed and
   * shows the empty state.
   */
  data!: PushMessage[];

  /** The ticked ones. */
  checkeds = new Set<PushMessage>();
  hasActions = true;
  isMarked = false;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  ngOnInit(): void {
    // The first message speaks for the whole list, so the messages passed in must belong to one
    // business. With an empty list this is NaN, which equals neither constant: the footer stays
    // and no mark is shown.
    const business = Number(this.data[0]?.extrasContent.BusinessType);
    this.hasActions = business !== READ_ONLY_BUSINESS;
    this.isMarked = business === MARKED_BUSINESS;
  }

  back(): void {
    this.nav.close();
  }

  toggle(message: PushMessage): void {
    // Set.delete returns true when the message was ticked, so a second tap only removes it and a
    // first tap goes on to add it.
    if (!this.checkeds.delete(message)) this.checkeds.add(message);
  }

  selectAll(): void {
    // Takes in the rows that are not rendered yet as well: the template slices the data to what
    // has been shown so far, but the set is built from the whole array.
    this.checkeds = new Set(this.data);
  }

  /** Selects none. */
  selectAlls(): void {
    this.checkeds.clear();
  }

  read(): void {
    // A copy, because remove() takes messages out of the set itself. The same array then serves
    // for the ids and for the rows to drop.
    const messages = [...this.checkeds];
    // One request covers all: ticked messages with the task ids 7 and 9 are sent as "7,9". These
    // are ids of tasks, whereas deletion goes by the id of the message.
    const ids = messages.map(({ extrasContent }) => extrasContent.taskId).join(',');
    this.send(confirmReading(this.dialogs), () =>
      this.api.push.patchMessageExtendsById(ids, { status: TaskStatus.Read }).pipe(tap(() => this.remove(messages))),
    );
  }

  /** Deletes the ticked messages. After a failure those that are still there stay ticked. */
  deletelsit(): void {
    // Each deletion drops its own row as soon as it succeeds, without waiting for the rest.
    const deletions = [...this.checkeds].map((message) =>
      this.api.push.deleteMessage(Number(message.id)).pipe(tap(() => this.remove([message]))),
    );
    // concat subscribes to the deletions one after another and stops at the first error. If the
    // second of three fails, the first row is gone and the other two are still listed and ticked.
    this.send(confirmDeletion(this.dialogs), () => concat(...deletions));
  }

  private send(question: Observable<true>, work: () => Observable<unknown>): void {
    // The work is handed over as a function and is reached only when the question emits, so an
    // unanswered dialog runs nothing.
    question.pipe(concatMap(() => this.sending.run(work, { done: '提交成功' }))).subscribe();
  }

  private remove(messages: PushMessage[]): void {
    // Assigns a new array instead of splicing, because the pure slice pipe in the template
    // recalculates only when its input reference changes.
    this.data = this.data.filter((message) => !messages.includes(message));
    for (const message of messages) this.checkeds.delete(message);
  }
}
