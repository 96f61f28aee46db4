import dayjs, { type Dayjs, type ManipulateType } from 'dayjs';
import { PartyRoleType, ProblemStatus, RectifyStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { partyLabel, problemStatusLabel } from '@app/core/problems/problem-labels';
import { TAB_ORDER } from '@app/core/problems/problem-looks';

export interface FilterOption<Value = string> {
  des: string;
  val: Value;
  isFilter: boolean;
  /** The days of the option "self". */
  tag?: { fromDate?: string; toDate?: string };
}

export interface StatusTab {
  name: string;
  status: number;
  num: number;
}

/** What narrows the problems of a stage. The stage's list owns it, and its filter page edits it in place. */
export interface ProblemFilter {
  /** The first filtering picks the tab. */
  firstFilter: boolean;
  status: number;
  /** Every problem; those that the user raised or answers for; those whose unit is still to be set. */
  me: 'all' | 'me' | 'none';
  statuses: StatusTab[];
  /** The businesses that are shown, as a bit set, and those that there are. */
  batchType: number;
  batchTypes: number[];
  library?: string | null;
  unit?: string | null;
  /** The names that occur in each business. */
  libraries: { t: number; libraries: string[]; units: string[] }[];
  roles: FilterOption<number>[];
  times: FilterOption[];
  problemLevel: FilterOption[];
  /** By the deadline. */
  zgTimes: FilterOption[];
}

const { All, Overdue } = ProblemStatus;
const { Subcontractor, Developer, Supervision, Construction, ThirdParty } = PartyRoleType;
const URGENT = 2;

const spans: Record<string, [number, ManipulateType]> = {
  lastWeek: [-7, 'day'],
  halfmonth: [-15, 'day'],
  month: [-1, 'month'],
  oneDay: [1, 'day'],
  threeDay: [3, 'day'],
  fiveDay: [5, 'day'],
};

export function newProblemFilter(): ProblemFilter {
  const option = <Value>(des: string, val: Value, isFilter = false) => ({ des, val, isFilter });
  const custom = () => ({ ...option('自定义', 'self'), tag: { fromDate: '', toDate: '' } });
  return {
    firstFilter: true,
    status: Overdue,
    me: 'all',
    statuses: TAB_ORDER.map((status) => ({ name: problemStatusLabel(status), status, num: 0 })),
    batchType: 0,
    batchTypes: [],
    library: null,
    unit: null,
    libraries: [],
    roles: [Subcontractor, Developer, Supervision, Construction, ThirdParty].map((role) =>
      option(partyLabel(role), role, true),
    ),
    times: [
      option('全部时间', 'all', true),
      option('最近一周', 'lastWeek'),
      option('半个月', 'halfmonth'),
      option('一个月', 'month'),
      custom(),
    ],
    problemLevel: [option('加急', 'urgent'), option('一般', 'commonly')],
    zgTimes: [option('1天', 'oneDay'), option('3天', 'threeDay'), option('5天', 'fiveDay'), custom()],
  };
}

/**
 * Offers the businesses, libraries and units of the problems, and switches the businesses on that it had not offered. A
 * library or unit that none of them has is no longer asked for: it would hide them all.
 */
export function offerChoices(filter: ProblemFilter, problems: ProblemResult[]): void {
  const offered = filter.batchTypes;
  filter.batchTypes = [...new Set(problems.map(({ batchType }) => batchType))].filter(Boolean);
  filter.libraries = filter.batchTypes.map((t) => {
    const ofType = problems.filter(({ batchType }) => batchType === t);
    const names = (field: 'libraryName' | 'accountabilityUnitName') => [
      ...new Set(ofType.map((problem) => problem[field] ?? '')),
    ];
    return { t, libraries: names('libraryName'), units: names('accountabilityUnitName') };
  });
  for (const type of filter.batchTypes) if (!offered.includes(type)) filter.batchType |= type;
  for (const kind of ['library', 'unit'] as const)
    if (!offeredNames(filter, kind).includes(filter[kind] ?? '')) filter[kind] = null;
}

/** The names of the businesses that are switched on. */
export function offeredNames({ libraries, batchType }: ProblemFilter, kind: 'library' | 'unit'): string[] {
  const shown = libraries.filter(({ t }) => t & batchType);
  return [...new Set(shown.flatMap((entry) => (kind === 'library' ? entry.libraries : entry.units)))];
}

/** By business, library and unit: all that the regions' badges heed. */
export function matchesBase({ unit, library, batchType }: ProblemFilter, problem: ProblemResult): boolean {
  return (
    (!unit || problem.accountabilityUnitName === unit) &&
    (!library || problem.libraryName === library) &&
    !!(problem.batchType & batchType)
  );
}

/** By everything but the state. */
export function matches(filter: ProblemFilter, problem: ProblemResult, userId: unknown, now = dayjs()): boolean {
  const level = chosen(filter.problemLevel)?.val;
  return (
    matchesBase(filter, problem) &&
    isInvolved(filter.me, problem, String(userId)) &&
    filter.roles.some(({ val, isFilter }) => isFilter && val === Math.min(problem.roleType, Developer)) &&
    isWithin(chosen(filter.times), problem.creationTime, now) &&
    (!level || (problem.problemLevel || 1) === (level === 'urgent' ? URGENT : 1)) &&
    isWithin(chosen(filter.zgTimes), problem.rectificationTimeLimit, now)
  );
}

/** Counts the problems that match into the tabs. The first time it also picks the first tab that has some. */
export function countTabs(filter: ProblemFilter, matching: ProblemResult[]): void {
  for (const tab of filter.statuses)
    tab.num = matching.filter(({ compareValue }) => tab.status === All || compareValue === tab.status).length;
  if (filter.firstFilter) filter.status = filter.statuses.find(({ num }) => num)?.status ?? All;
  filter.firstFilter = false;
}

const chosen = (options: FilterOption[]) => options.find(({ isFilter }) => isFilter);

function isInvolved(me: ProblemFilter['me'], problem: ProblemResult, userId: string): boolean {
  if (me === 'none') return problem.rectifyStatus === RectifyStatus.Undivided;
  const raised = problem.rectifyRecords?.[0];
  return me === 'all' || !raised || [raised.creatorUserId, problem.liabilityId].map(String).includes(userId);
}

/** The bounds are exclusive. A day that the user has left out sets none. */
function isWithin(option: FilterOption | undefined, time: string | undefined, now: Dayjs): boolean {
  const [from, to] = option ? boundsOf(option, now) : [];
  const moment = dayjs(time ?? null);
  return (!from || moment.isAfter(from)) && (!to || moment.isBefore(to));
}

function boundsOf({ val, tag }: FilterOption, now: Dayjs): [from?: Dayjs, to?: Dayjs] {
  const day = (date?: string) => (date ? dayjs(date).startOf('day') : undefined);
  if (tag) return [day(tag.fromDate), day(tag.toDate)?.add(1, 'day')];
  if (!spans[val]) return [];
  const other = now.add(...spans[val]);
  // What is due today is not overdue before midnight.
  return other.isBefore(now) ? [other, now] : [now.subtract(1, 'day').endOf('day'), other];
}
