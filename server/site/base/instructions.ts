/*
 * Supplies the starting instructions, one finished, one running and one waiting, with dates
 * counted from the current day.
 */
import { InstructionState, type ImportantInstruction } from '../../../src/api/v2/messages/instruction.model';
import { daysFromNow } from '../../dates';
import { Table } from '../../table';

const { Waiting, Running, Done } = InstructionState;

export const instructions = () =>
  new Table<ImportantInstruction>([
    instruction(1, Done, -20, '完成脚手架专项排查', '孙立平', '逐栋检查连墙件与剪刀撑，问题当日整改。'),
    instruction(2, Running, -3, '落实雨季防汛值班', '陈志强', '每晚安排两人值班，备齐水泵和沙袋。'),
    instruction(3, Waiting, 5, '组织消防应急演练', '吴小军', '生活区与作业区各演练一次，全员参加。'),
  ]);

function instruction(
  id: number,
  state: number,
  begins: number,
  title: string,
  responsePerson: string,
  content: string,
) {
  // Each runs for ten days: -3 gives three days ago to seven days ahead. The state is not derived
  // from these dates, so whoever changes `begins` must keep `state` in step.
  const [startTime, endTime] = [begins, begins + 10].map((days) => daysFromNow(days, '00:00'));
  return { id: `instruction-${id}`, type: 1, state, title, responsePerson, content, startTime, endTime };
}
