import { forkJoin, lastValueFrom, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { TaskStatus, type MessageExtends, type PushMessage } from '@app/api/v2/messages/push.model';

export const levelHash: Record<string, string | undefined> = {
  1: '一级（红色）',
  2: '二级（橙色）',
  3: '三级（蓝色）',
};

/** A warning's message with the task behind it, which all who were warned share. */
export interface Warning {
  message: PushMessage;
  task: MessageExtends;
  /** Of the photos of its disposal. */
  group: string;
}

export const isMinor = ({ level }: MessageExtends): boolean => Number(level) === 3;

export const isHandled = ({ status }: MessageExtends): boolean =>
  Number(status) === TaskStatus.Read || Number(status) === TaskStatus.Disputed;

export function loadTask(api: Api, { extrasContent: { taskId } }: PushMessage): Observable<MessageExtends> {
  return taskId ? api.push.getMessageExtendsById(taskId).pipe(map((task) => task || {})) : of({});
}

export function loadWarnings(api: Api, messages: PushMessage[]): Observable<Warning[]> {
  const load = (message: PushMessage) =>
    loadTask(api, message).pipe(map((task) => ({ message, task, group: message.extrasContent.taskId ?? '' })));
  return forkJoin(messages.map(load));
}

export const hasRecord = ({ extrasContent }: PushMessage): boolean => !!extrasContent.taskId;

/**
 * Stores what the user says of a warning, below what others have said. Sending it twice stores it once. A warning
 * without a record can hold nothing.
 */
export async function storeHandling(api: Api, message: PushMessage, text: string, status: number): Promise<void> {
  const { taskId } = message.extrasContent;
  if (!taskId) return;
  const task = await lastValueFrom(loadTask(api, message));
  const earlier = (isHandled(task) && task.processContent) || '';
  const isThere = `\n${earlier}\n`.includes(`\n${text}\n`);
  const processContent = isThere ? earlier : [earlier, text].filter(Boolean).join('\n');
  await lastValueFrom(api.push.patchMessageExtendsById(taskId, { processContent, status }));
}

/** What a disposal lacks. Every warning above the third level needs the text, and a photo of its own. */
export function missingOf(text: string, warnings: { task: MessageExtends; imageLength: number }[]): string | undefined {
  const serious = warnings.filter(({ task }) => !isMinor(task));
  if (serious.length && !text.trim()) return '请填写处置情况';
  return serious.some(({ imageLength }) => !imageLength) ? '请填添加处置附件' : undefined;
}
