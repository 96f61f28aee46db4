/*
 * Builds the users' messages and the tasks behind them from common news items. Each person with a
 * user name gets his own row per item, while the longer details are kept once in the task map
 * under the same `taskId`. `tell` adds to both tables while the server runs. All message ids come
 * from one counter held by the site, so starting messages and later ones never share a number.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import {
  MessageType,
  TaskStatus,
  type MessageExtends,
  type PushMessage,
} from '../../../src/api/v2/messages/push.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { people } from './people';

const { Warning, Notice, General } = MessageType;
const { ProcedureAcceptance, SafetyInspection, DailyInspection, Measurement } = BatchType;

/**
 * `userId` is the receiver, by his id in the people table.
 */
export type SentMessage = PushMessage & { userId: number };

/** What is told. Everybody who is told gets a message of his own, and all share its task. */
export interface News extends MessageExtends {
  /**
   * Links the messages of one item to its task, and lets `tell` see who already has it.
   */
  taskId: string;
  kind: number;
  /**
   * When left out, the message's `businessType` becomes an empty text.
   */
  batchType?: number;
  title: string;
  content: string;
  creationTime: string;
}

/**
 * The group names are also the keys of `messageFiles`, so both take them from here.
 */
const documents = { bodyFileGroup: 'message-body', filesGroup: 'message-files' };
/** The documents that come with the first warning and the first notice, by their groups. */
export const messageFiles = {
  [documents.bodyFileGroup]: 'rectification-notice.pdf',
  [documents.filesGroup]: 'safety-manual.pdf',
};

/**
 * Holds what the warnings have in common. It is spread first in an item, so later fields of that
 * item would override it.
 */
const warning = (level: number, engineeringName: string, eventType: string) => ({
  kind: Warning,
  batchType: SafetyInspection,
  level,
  engineeringName,
  eventType,
});

/**
 * The task ids follow the position in this list, task-1 to task-9. The list is built anew for the
 * messages and for the tasks, and the two agree because the order is fixed. An item inserted in
 * the middle shifts the ids of those after it.
 */
const forEverybody = (): News[] =>
  [
    {
      ...warning(1, '临江花园', '起重机械'),
      ...documents,
      creationTime: daysFromNow(0, '08:20'),
      title: '塔吊力矩预警',
      content: '临江花园1#塔吊力矩达到额定值的92%，请立即核查。',
    },
    {
      ...warning(2, '望山雅苑', '高处作业'),
      creationTime: daysFromNow(-1, '16:45'),
      title: '临边防护缺失',
      content: '望山雅苑2#楼5层临边防护未恢复，限今日整改。',
    },
    {
      kind: Notice,
      batchType: DailyInspection,
      ...documents,
      creationTime: daysFromNow(-1, '10:00'),
      title: '关于开展雨季施工专项检查的通知',
      content: '请各项目于<b>本周五前</b>完成自查并上传记录。',
    },
    {
      kind: Notice,
      batchType: DailyInspection,
      creationTime: daysFromNow(-4),
      title: '月度质量例会通知',
      content: '本月质量例会定于周三14:30在项目部会议室召开。',
    },
    {
      kind: General,
      batchType: ProcedureAcceptance,
      creationTime: daysFromNow(0, '09:35'),
      title: '工序待验收',
      content: '临江花园一期1#楼4层钢筋安装已自检合格，等待监理验收。',
    },
    {
      kind: General,
      batchType: Measurement,
      creationTime: daysFromNow(-2, '15:10'),
      title: '实测数据已上传',
      content: '刘大伟上传了1#楼3层混凝土结构工程的实测数据。',
    },
    {
      kind: General,
      batchType: DailyInspection,
      creationTime: daysFromNow(-3, '11:25'),
      title: '问题待验证',
      content: '2#楼地下室墙面渗水问题已提交整改，请验证。',
    },
    {
      ...warning(3, '临江花园', '扬尘监测'),
      creationTime: daysFromNow(-2, '13:05'),
      title: '扬尘浓度偏高',
      content: '临江花园东门PM10浓度连续30分钟偏高，请开启喷淋。',
    },
    {
      ...warning(2, '临江花园', '深基坑'),
      creationTime: daysFromNow(-5, '07:40'),
      title: '基坑水位预警',
      content: '临江花园基坑北侧水位日变化超过500mm。',
      status: TaskStatus.Read,
      processContent: '已增开两台降水泵，水位恢复正常。',
    },
  ].map((news, index) => ({ ...news, taskId: `task-${index + 1}` }));

/** The supervisor has been away: his list comes in several parts. */
const SUPERVISOR = 1002;
/**
 * Goes back in time: index 0 is number 30 from six days ago, and index 29 is number 1 from 35 days
 * ago.
 */
const backlog = (): News[] =>
  Array.from({ length: 30 }, (_, index) => ({
    taskId: `task-diary-${index}`,
    kind: General,
    batchType: DailyInspection,
    creationTime: daysFromNow(-6 - index, '18:00'),
    title: `巡检日报（第${30 - index}期）`,
    content: '临江花园一期当日巡检记录已汇总，请查阅。',
  }));

/**
 * An object rather than a bare number, so that `messageOf` can raise the count in place; this
 * relies on the site handing out the same object each time.
 */
export const messageIds = () => ({ last: 0 });

/**
 * The supervisor starts with 39 messages, nine common ones and 30 diaries; the others who have a
 * user name start with nine.
 */
export const messages = (site: Site) =>
  new Table<SentMessage>(
    site
      .get(people)
      .all(({ userName }) => userName)
      .flatMap(({ id }) =>
        [...forEverybody(), ...(id === SUPERVISOR ? backlog() : [])].map((news) => messageOf(site, news, id)),
      ),
  );

/** The tasks behind the messages, by the `taskId` that these carry. */
export const messageTasks = (): Map<string, MessageExtends> =>
  new Map([...forEverybody(), ...backlog()].map((news) => [news.taskId, taskOf(news)]));

/** Tells those of the users who have not been told yet. */
export function tell(site: Site, news: News, userIds: number[]): void {
  // Those already told are found by the `taskId` in their messages, so repeating a call adds no
  // second message. The task itself is replaced each time, even when nobody new is told. `told` is
  // read once before the new rows are put in, so `userIds` must not name a user twice.
  const table = site.get(messages);
  const told = table.all(({ extrasContent }) => extrasContent.taskId === news.taskId).map(({ userId }) => userId);
  site.get(messageTasks).set(news.taskId, taskOf(news));
  table.put(userIds.filter((id) => !told.includes(id)).map((id) => messageOf(site, news, id)));
}

/**
 * Fills in what the item leaves out. The item is spread last, so its own files and status win, as
 * with the one that is already read.
 */
const taskOf = (news: News): MessageExtends => ({ bodyFileGroup: '', filesGroup: '', status: 1, ...news });

/**
 * Each call uses up an id, so it should be called only for a message that is going to be stored.
 * Message text goes into the row, whereas level, files and processing stay in the task, reached
 * through `extrasContent.taskId`.
 */
function messageOf(
  site: Site,
  { taskId, kind, batchType, title, content, creationTime }: News,
  userId: number,
): SentMessage {
  return {
    id: ++site.get(messageIds).last,
    userId,
    title,
    content,
    creationTime,
    checked: false,
    businessType: String(batchType ?? ''),
    status: 0,
    extrasContent: { MessageType: kind, BusinessType: batchType, BatchType: batchType, taskId },
  };
}
