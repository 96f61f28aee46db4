import {
  LineState,
  MaterialResult,
  type ApproachDetail,
  type MaterialAcceptanceRecord,
  type MaterialAcceptanceRow,
  type RoleResults,
} from '@app/api/v2/materials/material.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { RoleFields } from './material-config';

const { Pass, Fail, TestPending, Testing, SentBack, Exchanged, Concession } = MaterialResult;

/** The results that leave the acceptor something to do, and those that the other roles review. */
export const UNFINISHED = Fail | TestPending | Testing;
export const TO_REVIEW = Pass | SentBack | Exchanged;

/** What was done with a failed line. */
export const handlings: Record<number, string | undefined> = {
  [SentBack]: '退场',
  [Exchanged]: '换货',
  [Concession]: '让步接收',
};

export const resultNames: Record<number, string | undefined> = {
  [Pass]: '合格',
  [Fail]: '不合格',
  [TestPending]: '送检待定',
  [Testing]: '送检中',
  ...handlings,
};

export const parties = [
  { title: '施工单位', type: EnterpriseType.Construction, status: 'status', remark: 'remark' },
  { title: '监理单位', type: EnterpriseType.Supervision, status: 'superStatus', remark: 'superRemark' },
  { title: '项目部', type: EnterpriseType.Developer, status: 'partyStatus', remark: 'partyRemark' },
] as const;

export type Parties = readonly (typeof parties)[number][];

/** Where any party accepts, the first that has found anything counts. */
export const judgeOf = (line: RoleResults, among: Parties = parties) =>
  among.find(({ status }) => resultNames[line[status]!]);

export const linesOf = ({ materialAcceptance }: MaterialAcceptanceRecord): ApproachDetail[] =>
  (materialAcceptance ?? []).flatMap(({ approachDetails }) => approachDetails ?? []);

/** The result of a row from those of its lines, or that of a record from its rows. */
export function getStatus<Field extends string>(lines: Partial<Record<Field, unknown>>[], field: Field) {
  const results = lines.map((line) => line[field]);
  return summed(results, [TestPending, Testing, Fail, SentBack, Exchanged, Concession], Pass);
}

/** The state of a row from those of its lines. */
export function getSate(lines: { state?: unknown }[]) {
  const states = lines.map(({ state }) => state);
  return summed(states, [LineState.Tested, LineState.Failed], LineState.Passed);
}

/** The row with the results of its lines. Where every role accepts, these may hold only another role's. */
export function summedUp(row: MaterialAcceptanceRow, { status }: Pick<RoleFields, 'status'>): MaterialAcceptanceRow {
  const { approachDetails: lines } = row;
  return { ...row, status: getStatus(lines, status) ?? row.status, state: getSate(lines) };
}

/** The first of the codes that some value is; else the last one, when all are that. */
function summed(values: unknown[], ofSome: number[], ofAll: number): number | undefined {
  const codes = values.map(Number);
  return ofSome.find((code) => codes.includes(code)) ?? (codes.every((code) => code === ofAll) ? ofAll : undefined);
}
