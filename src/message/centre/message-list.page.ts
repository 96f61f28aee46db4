/*
 * Lists the received messages by tab and lets the user open, read, delete or report them. One feed
 * holds the messages of all tabs; whenever its value changes, the change check rebuilds the active
 * tab's list, its counts and its first rows, and scrolling draws more rows before it loads more
 * messages. Actions ask first where needed, then send, and change the feed only after the server
 * has agreed, except that opening a general message takes it out at once.
 */
import { DatePipe } from '@angular/common';
import { Component, DestroyRef, inject, type DoCheck, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, lastValueFrom, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { MessageType, TaskStatus, type PushMessage } from '@app/api/v2/messages/push.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { listen } from '@app/widgets/listen';
import { InReach } from '@app/widgets/loading/in-reach.directive';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { confirmDeletion, confirmReading, confirmWithoutRecord, SOME_WITHOUT_RECORD } from '../confirmations';
import { SimpleMarkupPipe } from '../simple-markup.pipe';
import { hasRecord, isHandled, loadTask, storeHandling } from '../warnings/warning';
import { LocalMessageCenter } from './local-message-center';
import { MessageFeed } from './message-feed';
import { getDateName, iconOf, idsOf, isDisabled, isHidden, isUnread, kindOf } from './message-rules';

const { Warning, Notice, General } = MessageType;

const TABS: StateTab[] = [
  { name: '预警', value: Warning },
  { name: '消息', value: General },
  { name: '通知', value: Notice },
];

/** How many rows are drawn at a time: a slow phone needs some 10 ms for each. */
const STEP = 3;
/** After so many messages in a row that are none of the tab's, only a tap loads further ones. */
const PATIENCE = 1000;

/**
 * What a drawn row needs, worked out once when it is added and not at each change check.
 */
interface Row {
  message: PushMessage;
  /** On the first message of its day. */
  heading?: string;
  icon: string;
  hasDot: boolean;
  isDisabled: boolean;
}

/** The first page of the tab 消息: the unread warnings, messages and notices. */
@Component({
  selector: 'message-list',
  imports: [
    ChoiceMark,
    DatePipe,
    InReach,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    PageHeader,
    PullRefresh,
    SimpleMarkupPipe,
    StateTabs,
  ],
  templateUrl: './message-list.page.html',
  styleUrl: './message-list.page.css',
})
export default class MessageListPage implements OnInit, DoCheck {
  /** The active tab. */
  messageTypes: number = Warning;
  /**
   * Replaced by copies with the unread counts whenever the list is rebuilt; `TABS` itself stays
   * unchanged.
   */
  tabs = TABS;
  /** Those that are drawn, of so many. */
  rows: Row[] = [];
  /**
   * Counts all of the tab's messages, so it exceeds the number of rows until everything is drawn.
   */
  count = 0;
  /** Whether further messages are loaded without a tap. */
  isPatient = true;
  isEditing = false;
  /** Ids; there is no set until the user first selects. */
  selection?: Set<PushMessage['id']>;
  readonly kinds = MessageType;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /**
   * Kept when sending fails, so that the next prompt offers the text again.
   */
  private unsentRemarks = '';
  private isMessageOpen = false;
  /** How many of the rows can be. */
  private selectable = 0;
  /**
   * The feed's value that the present rows were made from.
   */
  private listed?: PushMessage[];
  /** The tab's. */
  private messages: PushMessage[] = [];
  /** Coming back from a message loads nothing: the general messages are read by then, and would all be gone. */
  private keepsRows = true;

  /**
   * Null asks for all types at once, as the tabs filter on the phone. The centre is made anew for
   * each query because its table is named after the user signed in at that moment.
   */
  readonly feed = new MessageFeed(
    (skip, take) => new LocalMessageCenter(this.api).query(skip, take, null),
    inject(DestroyRef),
  );

  constructor() {
    listen('msg-refresh-send', () => this.feed.reload());
  }

  ngOnInit(): void {
    this.feed.load();
  }

  ngDoCheck(): void {
    // Comparing references is enough, since each change of the feed makes a new array, and cheap
    // enough for a hook that runs at every check.
    if (this.listed !== this.feed.value) this.list();
  }

  ionViewWillEnter(): void {
    // The first entry reloads nothing, because `ngOnInit` has just loaded. The flag holds for one
    // return only; whoever opens a page must set it again.
    if (!this.keepsRows) this.feed.reload();
    this.keepsRows = false;
  }

  /** Messages can be selected. */
  get ifedit(): boolean {
    return this.messageTypes !== Notice && this.count > 0;
  }

  /** The phone's copies count as read, and only unread warnings are listed. */
  get lacksWarnings(): boolean {
    return this.feed.isCached && this.messageTypes === Warning;
  }

  get isAllSelected(): boolean {
    // False while there is no set, even when nothing can be selected.
    return this.selection?.size === this.selectable;
  }

  getItems(kind = this.messageTypes): PushMessage[] {
    // A warning leaves its tab once it is read, while read messages and notices stay.
    return this.feed.value.filter(
      (message) => kindOf(message) === kind && !isHidden(message) && (kind !== Warning || isUnread(message)),
    );
  }

  more(): void {
    // Received messages are drawn first; the feed is asked only when none are left undrawn.
    if (this.rows.length < this.count) this.draw(STEP);
    else this.feed.more();
  }

  toggleTab(tab: number): void {
    this.messageTypes = tab;
    // A selection belongs to one tab and must not reach the next one's actions.
    this.endEditing();
    // The tap is answered first.
    this.list(0);
    // Opening the general messages marks them read without further action; the other tabs send
    // nothing.
    const unread = tab === General ? this.feed.value.filter((one) => kindOf(one) === General && isUnread(one)) : [];
    if (!unread.length) return;
    // The server lists only what is unread: what has not come yet must stay so.
    const reading = this.feed.hasMore
      ? this.api.push.checkMessage_1(idsOf(unread))
      : this.api.dangerous.patchReaderMessage(Velmor.enterpriseId, null, String(General));
    // If the request fails, the messages stay unread here too.
    reading.subscribe({ next: () => this.wasRead(unread), error: Velmor.error() });
  }

  tap(message: PushMessage): void {
    // Outside editing, a tap on a warning's row does nothing here.
    if (this.isEditing) this.selected(message);
    else if (this.messageTypes !== Warning) this.goTo(message);
  }

  goTo(message: PushMessage): void {
    if (this.messageTypes === Warning) return this.openWarning(message);
    // The second of a doubled tap would take out the row that has moved up.
    if (this.isMessageOpen) return;
    this.isMessageOpen = this.keepsRows = true;
    const navData = { msgId: message.id, taskId: message.extrasContent.taskId, content: message };
    const isNotice = this.messageTypes === Notice;
    // A general message leaves the list as soon as it is opened, whereas a notice keeps its row.
    if (!isNotice) this.feed.remove([message]);
    const closed = isNotice
      ? this.nav.push(() => import('../details/warning-message-detail.page'), { navData })
      : this.nav.push(() => import('../details/push-message-detail.page'), { navData });
    // Until the pushed page completes, further taps are ignored.
    closed.subscribe({ complete: () => (this.isMessageOpen = false) });
  }

  /** Deletes one message. */
  deletelsit(message: PushMessage): void {
    const send = () => this.api.push.deleteMessage(Number(message.id));
    this.after(confirmDeletion(this.dialogs), send, '提交成功').subscribe(() => this.wasDeleted([message]));
  }

  selected({ id }: PushMessage): void {
    this.selection ??= new Set();
    // `delete` tells whether the id was there, so this one line toggles it.
    if (!this.selection.delete(id)) this.selection.add(id);
  }

  selectAll(): void {
    // Leaves out the same messages that `selectable` does not count, so that `isAllSelected`
    // becomes true.
    this.selection = new Set(
      this.getItems()
        .filter((message) => !isDisabled(message))
        .map(({ id }) => id),
    );
  }

  /** Selects none. */
  selectAlls(): void {
    // The set is empty but present; `endEditing` removes it altogether.
    this.selection = new Set();
  }

  endEditing(): void {
    this.isEditing = false;
    this.selection = undefined;
  }

  readAll(): void {
    // Taken before the question, so what is sent is what the user saw selected, even if the feed
    // changes while the dialog is open.
    const messages = this.chosen();
    const send = () => this.api.push.checkMessage_1(idsOf(messages));
    this.after(confirmReading(this.dialogs), send).subscribe(() => {
      this.wasRead(messages);
      this.endEditing();
    });
  }

  /** Deletes the selected messages. */
  deletelsitAll(): void {
    const messages = this.chosen();
    const send = () => this.api.push.deleteMessage_2(idsOf(messages));
    this.after(confirmDeletion(this.dialogs, '删除消息'), send).subscribe(() => this.wasDeleted(messages));
  }

  /**
   * Without an argument it takes the selected messages; a single opened warning is passed in by
   * `openWarning`.
   */
  dispose(items = this.chosen()): void {
    this.keepsRows = true;
    this.nav.root.push(() => import('../warnings/warning-disposal.page'), { navData: { items } });
  }

  /** Reports the selected warnings as wrong. They count as read only when the remark is stored. */
  openerror(): void {
    // Warnings with a record get the remark stored and are marked read; those without one have
    // nowhere to keep it and are deleted.
    const messages = this.chosen();
    const recorded = messages.filter(hasRecord);
    const others = messages.filter((message) => !hasRecord(message));
    const send = async (remarks: string) => {
      this.unsentRemarks = remarks;
      // All remarks must be stored before anything else is sent: if one fails, nothing is marked
      // read or deleted.
      await Promise.all(recorded.map((message) => storeHandling(this.api, message, remarks, TaskStatus.Disputed)));
      if (recorded.length) await lastValueFrom(this.api.push.checkMessage_1(idsOf(recorded)));
      if (others.length) await lastValueFrom(this.api.push.deleteMessage_2(idsOf(others)));
    };
    // A remark is asked for only if at least one warning can store it. Otherwise a plain
    // confirmation yields an empty remark, so that both ways go on alike.
    const question: Observable<{ remarks: string }> = recorded.length
      ? this.dialogs.prompt([{ name: 'remarks', placeholder: '错误反馈备注', value: this.unsentRemarks }], {
          header: '错误反馈备注',
          message: others.length ? SOME_WITHOUT_RECORD : '',
        })
      : confirmWithoutRecord(this.dialogs).pipe(map(() => ({ remarks: '' })));
    question
      .pipe(concatMap(({ remarks }) => this.sending.run(() => send(remarks), { done: '提交成功' })))
      .subscribe(() => {
        this.unsentRemarks = '';
        this.wasRead(recorded);
        this.wasDeleted(others);
      });
  }

  /**
   * The task is loaded first, as its state decides the page: an open one goes to disposal, a
   * handled one is only shown and then marked read.
   */
  private openWarning(message: PushMessage): void {
    this.sending
      .run(() => loadTask(this.api, message), { failed: '加载失败' })
      .subscribe((task) => {
        if (!isHandled(task)) return this.dispose([message]);
        this.keepsRows = true;
        this.nav.root.push(() => import('../warnings/warning-view.page'), { navData: { items: [message] } });
        this.api.push
          .checkMessage(message.id)
          .subscribe({ next: () => this.wasRead([message]), error: Velmor.error() });
      });
  }

  /**
   * Nothing is sent unless the question emits; one that completes without a value ends the whole
   * chain quietly.
   */
  private after(question: Observable<true>, send: () => Observable<unknown>, done?: string): Observable<unknown> {
    return question.pipe(concatMap(() => this.sending.run(send, { done })));
  }

  private chosen(): PushMessage[] {
    // Goes through the tab's present items, so an id whose message has gone yields nothing.
    return this.getItems().filter(({ id }) => this.selection?.has(id));
  }

  private wasRead(messages: PushMessage[]): void {
    this.feed.markRead(messages);
    Velmor.events.emit('msg:readed');
  }

  private wasDeleted(messages: PushMessage[]): void {
    this.feed.remove(messages);
    Velmor.events.emit('msg:readed');
  }

  /**
   * By default as many rows are drawn as before, so that a reader far down does not lose his place
   * when the feed changes.
   */
  private list(drawn = Math.max(this.rows.length, STEP)): void {
    // Noted at once, so that the next check does not build the same list again.
    this.listed = this.feed.value;
    this.tabs = TABS.map((tab) => ({ ...tab, unread: this.getItems(tab.value).filter(isUnread).length }));
    const messages = (this.messages = this.getItems());
    this.count = messages.length;
    // Counts what was received after the tab's last message. With 1500 received and the last one
    // at index 300, 1199 follow, so loading waits for a tap. For an empty tab `lastIndexOf` gives
    // -1 and all of them count.
    this.isPatient = this.listed.length - 1 - this.listed.lastIndexOf(messages.at(-1)!) < PATIENCE;
    this.selectable = messages.filter((message) => !isDisabled(message)).length;
    this.rows = [];
    this.draw(drawn);
    if (!messages.length) this.endEditing();
    // Drops ids whose messages have left the tab; without a set there is still none afterwards.
    this.selection &&= new Set(this.chosen().map(({ id }) => id));
  }

  /** Adds the next rows. */
  private draw(count: number): void {
    const { messages, rows } = this;
    // Starts one message early, so that the first new row can be compared with the last drawn one.
    // With 3 rows and 3 to add, it takes the days of messages 2 to 5.
    const days = messages
      .slice(Math.max(0, rows.length - 1), rows.length + count)
      .map(({ creationTime }) => getDateName(creationTime));
    // The very first row has no predecessor; the empty name stands in for one, so that the row
    // gets a heading and the positions still match.
    if (!rows.length) days.unshift('');
    // `days[index]` is the day of the message before and `days[index + 1]` the row's own; equal
    // names leave out the heading.
    const added = messages.slice(rows.length, rows.length + count).map((message, index) => ({
      message,
      heading: days[index + 1] === days[index] ? undefined : days[index + 1],
      icon: iconOf(message),
      hasDot: this.messageTypes === Notice && isUnread(message),
      isDisabled: isDisabled(message),
    }));
    this.rows = [...rows, ...added];
  }
}
