/*
 * Supplies the push messages that the table begins with and the tasks behind them. Each message
 * names its task after its own number, and messageTasks builds its keys from a separate list of
 * numbers, so a new message needs its number added there too.
 */
import { BatchType } from '../../src/api/v2/batch.model';
import { MessageType, type MessageExtends, type PushMessage } from '../../src/api/v2/push.model';
import { daysFromNow } from '../dates';
import { Table } from '../table';

const { Warning, Notice } = MessageType;
const { ProcedureAcceptance, SafetyInspection, DailyInspection, Measurement } = BatchType;

export const messages = () =>
  new Table<PushMessage>([
    message(
      1,
      Warning,
      SafetyInspection,
      0,
      '08:20',
      '塔吊力矩预警',
      '临江花园1#塔吊力矩达到额定值的92%，请立即核查。',
    ),
    message(2, Warning, SafetyInspection, -1, '16:45', '临边防护缺失', '望山雅苑2#楼5层临边防护未恢复，限今日整改。'),
    message(
      3,
      Notice,
      DailyInspection,
      -1,
      '10:00',
      '关于开展雨季施工专项检查的通知',
      '请各项目于本周五前完成自查并上传记录。',
    ),
    message(
      4,
      Notice,
      DailyInspection,
      -4,
      '09:00',
      '月度质量例会通知',
      '本月质量例会定于周三14:30在项目部会议室召开。',
    ),
    message(
      5,
      4,
      ProcedureAcceptance,
      0,
      '09:35',
      '工序待验收',
      '临江花园一期1#楼4层钢筋安装已自检合格，等待监理验收。',
    ),
    message(6, 4, Measurement, -2, '15:10', '实测数据已上传', '刘大伟上传了1#楼3层混凝土结构工程的实测数据。'),
    message(7, 4, DailyInspection, -3, '11:25', '问题待验证', '2#楼地下室墙面渗水问题已提交整改，请验证。'),
  ]);

/** The tasks behind the messages, by the `taskId` that these carry. */
export const messageTasks = (): Map<string, MessageExtends> =>
  new Map([1, 2, 3, 4, 5, 6, 7].map((id) => [`task-${id}`, { bodyFileGroup: '', filesGroup: '', status: 1 }]));

/**
 * The day is an offset from today: -1 with '16:45' means yesterday at that time. The kind is a
 * plain number because some calls pass 4 directly.
 */
function message(
  id: number,
  kind: number,
  batchType: number,
  days: number,
  time: string,
  title: string,
  content: string,
): PushMessage {
  // The batch type goes out three times, as text in businessType and as a number in both fields of
  // extrasContent, so these have to change together.
  return {
    id,
    title,
    content,
    creationTime: daysFromNow(days, time),
    checked: false,
    businessType: String(batchType),
    status: 0,
    extrasContent: { MessageType: kind, BusinessType: batchType, BatchType: batchType, taskId: `task-${id}` },
  };
}
