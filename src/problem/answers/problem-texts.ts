/*
 * Turns a problem and its steps into the texts that pages show: labels, limits, values, remarks
 * and the log. Values take two ways: a pass-or-fail problem gets a verdict, while for others
 * valuesAt joins the values of all items that are answered together. Nothing here changes the
 * problems.
 */
import dayjs from 'dayjs';
import { BatchType, PointKind } from '@app/api/v2/checks/batch.model';
import { RectifyAction, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { withoutKey } from '@app/core/problems/problem-names';
import { verdictOf } from '@app/measure/checks/party-fields';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { logLine, valueText, type RecordLine } from '../records/record-line';
import { readRemark, type Remark } from '../records/remark';

/** The position of the step that raised a problem, or of its latest. */
export type StepPosition = 0 | -1;

/**
 * The tag may come as text: Number turns '1' into 1, so that the strict comparisons hold. A
 * missing tag counts as 0.
 */
export const formulaOf = ({ tag_Formula }: ProblemResult) => Number(tag_Formula ?? 0);
export const isPassFail = (problem: ProblemResult) => formulaOf(problem) === TargetFormula.PassFail;
export const isMeasured = ({ dataType }: ProblemResult) => dataType === PointKind.Values;

export function itemLabel(problem: ProblemResult): string {
  if (!isMeasured(problem)) return '问题类型';
  if (problem.batchType === BatchType.DailySafetyCheck) return '检查项目';
  const described: number[] = [BatchType.SafetyAcceptance, BatchType.SpecialCheck];
  return described.includes(problem.batchType) ? '问题描述' : '指标项';
}

export function resultText(problem: ProblemResult, items: ProblemResult[]): string {
  return isPassFail(problem) ? verdictOf(problem.result) : valuesAt(0, problem, items);
}

export function timeLimitText({ timeLimit, rectificationTimeLimit: deadline }: ProblemResult): string {
  // Compared with null so that a limit of 0 still shows as 0天. With 3 days and a deadline on 5
  // March 2025 the result is 3天(2025.03.05).
  const days = timeLimit == null ? '' : `${timeLimit}天`;
  return deadline ? `${days}(${dayjs(deadline).format('YYYY.MM.DD')})` : days;
}

/** What was measured in a step; empty where the step shows no values. */
export function stepValues(position: StepPosition, problem: ProblemResult, items: ProblemResult[]): string {
  const step = problem.rectifyRecords?.at(position);
  if (!step?.values || step.status === RectifyAction.Raise) return '';
  if (!isMeasured(problem) || formulaOf(problem) === TargetFormula.Progress) return '';
  return isPassFail(problem) ? valueText(step.values, problem.tag_Formula) : valuesAt(position, problem, items);
}

/** The latest remark of a special check may begin with a key, which is not shown. */
export function stepRemark(position: StepPosition, { batchType, rectifyRecords = [] }: ProblemResult): Remark {
  const step = rectifyRecords.at(position);
  const remark = readRemark(step?.remark);
  // Compared by identity, so the first step counts as the latest when it is the only one.
  const hasKey = batchType === BatchType.SpecialCheck && step === rectifyRecords.at(-1) && !remark.isStructured;
  return hasKey ? { ...remark, note: withoutKey(remark.note) } : remark;
}

/** The log of problems that are answered together. */
export function answerLog(problem: ProblemResult, items: ProblemResult[]): RecordLine[] {
  // The first argument alone decides for the whole log, and its records set the number of lines.
  const showsValues = problem.batchType === BatchType.Measurement && isMeasured(problem) && !isPassFail(problem);
  return (problem.rectifyRecords ?? []).map((record, position) => ({
    ...logLine(record),
    values: showsValues && record.values ? `录入测量值：${valuesAt(position, problem, items)}` : undefined,
  }));
}

/**
 * A missing step gives an empty text instead of being dropped, so each item keeps its place: 3,
 * nothing and 1 become 3//1. With -1, each item gives its own latest step, however long its
 * history is.
 */
function valuesAt(position: number, problem: ProblemResult, items: ProblemResult[]): string {
  const shown = items.length > 1 ? items : [problem];
  const textOf = ({ rectifyRecords, tag_Formula }: ProblemResult) =>
    valueText(rectifyRecords?.at(position)?.values ?? '', tag_Formula);
  return shown.map(textOf).join('/');
}
