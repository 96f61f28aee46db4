/*
 * Describes the message pages as named gallery entries, with a lazy import for the page and, where
 * it needs input, a function that supplies it. Most inputs are cut from the user's real messages,
 * filtered by kind and shaped into the navigation data the page expects. One entry instead
 * publishes an instruction after a delay, to show a notice arriving.
 */
import { inject } from '@angular/core';
import dayjs from 'dayjs';
import { concatMap, map, of, timer } from 'rxjs';
import { Api } from '@app/api/api';
import { InstructionState } from '@app/api/v2/messages/instruction.model';
import { MessageType, type PushMessage } from '@app/api/v2/messages/push.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { settings } from '@app/settings';
import { DAY } from '@app/widgets/dates/date-range';
import { kindOf } from './centre/message-rules';
import { loadPushTargets } from './instructions/push-targets';

/** The user's messages of a kind, read or not, the newest first. */
const messages = (kind: number) =>
  inject(Api)
    .push.getMessages(null, null, null, 0, 100)
    .pipe(map(({ items }) => items.filter((message) => kindOf(message) === kind)));

/**
 * Takes the first message and shapes it as the detail pages expect. There must be at least one
 * message of the kind, since the properties of the first are read without a check.
 */
const opened = ([content]: PushMessage[]) => ({
  navData: { msgId: content.id, taskId: content.extrasContent.taskId, content },
});

/**
 * Returns a function, so that inject() inside messages() runs when the parameters are asked for
 * and not when the module loads. The bounds are those of slice: 0 and 2 give the first two
 * warnings, -1 alone gives the last.
 */
const warnings = (from: number, to?: number) => () =>
  messages(MessageType.Warning).pipe(map((items) => ({ navData: { items: items.slice(from, to) } })));

/** A moment after the desktop has come, an instruction is published to the user and the phone is told of it. */
function sendNotice() {
  // Must be injected here and not in the timer's callback, which runs later and outside the
  // injection context.
  const { safe } = inject(Api);
  const today = dayjs().format(DAY);
  const instruction = {
    title: '今晚大风，停止吊装作业',
    content: '今晚20:00起阵风8级，请各单位停止吊装并加固临时设施。',
    responsePerson: '孙立平',
    startTime: today,
    endTime: today,
    pushUsers: String(Velmor.user?.id),
    state: InstructionState.Running,
    type: 1,
  };
  // The event goes out only after the instruction has been stored, so whoever reacts to it by
  // loading can already find it.
  timer(2000)
    .pipe(concatMap(() => safe.postImportantInstruction(settings.commandCentre, instruction)))
    .subscribe(() => Velmor.events.emit('jpush:onReceiveNotification', {}));
  // Returns without waiting for the timer, so the desktop opens first and the notice comes about
  // two seconds later.
  return of({});
}

export default [
  entry({ name: 'list', page: () => import('./centre/message-list.page') }),
  entry({ name: 'notice-arrives', page: () => import('@app/desktop/desktop.component'), params: sendNotice }),
  entry({
    name: 'message',
    page: () => import('./details/push-message-detail.page'),
    params: () => messages(MessageType.General).pipe(map(opened)),
  }),
  entry({
    name: 'notice',
    page: () => import('./details/warning-message-detail.page'),
    params: () => messages(MessageType.Notice).pipe(map(opened)),
  }),
  entry({
    name: 'several',
    page: () => import('./details/message-detail.page'),
    // The whole list goes in as one array, because this page works on many messages and reads no
    // navigation data.
    params: () => messages(MessageType.General).pipe(map((data) => ({ data }))),
  }),
  entry({ name: 'warning-disposal', page: () => import('./warnings/warning-disposal.page'), params: warnings(0, 2) }),
  entry({ name: 'warning-view', page: () => import('./warnings/warning-view.page'), params: warnings(-1) }),
  entry({ name: 'warning-files', page: () => import('./warnings/warning-files.component'), params: warnings(0, 1) }),
  entry({ name: 'instructions', page: () => import('./instructions/important-instruct-list.page') }),
  entry({
    name: 'instruction-edit',
    page: () => import('./instructions/important-instruct-edit.page'),
    // The people are loaded first, as the list page would do. No item is passed, so the page opens
    // with a new instruction.
    params: () =>
      loadPushTargets(inject(Api)).pipe(map((memberData) => ({ memberData, enterpriseId: settings.commandCentre }))),
  }),
  entry({ name: 'under-construction', page: () => import('./under-construction.page') }),
];
