/*
 * Builds the table columns for a list of problems. Six columns on the finding itself are common to
 * all counts; `stepsByCount` adds the groups for feedback and acceptance where a count has reached
 * them. The labels of both groups come from two separate numbers of a row, `rectifyStatus` and
 * `status`.
 */
import dayjs from 'dayjs';
import { RectifyStatus } from '@app/api/v2/checks/problem.model';
import { ProblemOffCountType, type ProblemOffDetail } from '@app/api/v2/reports/problem-report.model';
import { endOf, type ColumnGroup, type ReportColumns } from '@app/widgets/report/report-columns';

/**
 * A value of `status`. It must not be compared with `rectifyStatus`, which has its own numbers.
 */
const CLOSED = 2;

/**
 * `satisfies` makes the build fail when a `RectifyStatus` has no label, while the wider type
 * allows a lookup with any number, which may give undefined.
 */
const feedbackLabels: Record<number, string | undefined> = {
  [RectifyStatus.Open]: '未整改',
  [RectifyStatus.Working]: '整改中',
  [RectifyStatus.Submitted]: '整改完成',
  [RectifyStatus.Unable]: '无法整改',
  [RectifyStatus.Undivided]: '',
} satisfies Record<(typeof RectifyStatus)[keyof typeof RectifyStatus], string>;
/**
 * Any other status reads '整改完成' through the fallback in `acceptance`; 8 is such a case.
 */
const acceptanceLabels: Record<number, string | undefined> = { 1: '未关闭', [CLOSED]: '已关闭', 4: '无法整改' };

/**
 * A missing time is returned as it is, because `dayjs(undefined)` would give the present day.
 */
const day = (time?: string) => time && dayjs(time).format('YY-MM-DD');

const feedback: ColumnGroup<ProblemOffDetail> = {
  title: '整改反馈',
  columns: [
    { title: '反馈单位', text: (row) => row.rectificationUnitName, width: 128 },
    { title: '反馈人', text: (row) => row.rectificationUserName },
    { title: '反馈时间', text: (row) => day(row.rectificationDate) },
    {
      title: '反馈状态',
      // A problem that was closed without an answer isn't waiting for one.
      text: ({ status, rectifyStatus }) =>
        status === CLOSED && rectifyStatus === RectifyStatus.Open ? '' : (feedbackLabels[rectifyStatus] ?? ''),
    },
  ],
};

const acceptance: ColumnGroup<ProblemOffDetail> = {
  title: '验收结果',
  columns: [
    { title: '验收单位', text: (row) => row.closeUnitName, width: 128 },
    { title: '验收人', text: (row) => row.closeUserName },
    { title: '验收时间', text: (row) => day(row.closeDate) },
    { title: '验收结果', text: (row) => acceptanceLabels[row.status] ?? '整改完成' },
  ],
};

/**
 * A count without an entry, such as `Open`, keeps to the six common columns.
 */
const stepsByCount: Record<number, ColumnGroup<ProblemOffDetail>[] | undefined> = {
  [ProblemOffCountType.Submitted]: [feedback],
  [ProblemOffCountType.Closed]: [feedback, acceptance],
};

/** The columns for the problems behind a count: the further they have come, the more there is to tell. */
export function problemColumns(type: number, open: (row: ProblemOffDetail) => void): ReportColumns<ProblemOffDetail> {
  // With the limit 16 a place of 12 Chinese characters keeps its last 8: '临江花园一期东单元十二层' reads
  // '一期东单元十二层'. The library falls back with `||`, so an empty name reads '自定义' too, whereas the
  // unit falls back only when `creatorUnitName` is null or undefined.
  return [
    { title: '部位', ...endOf((row) => row.regionName, 16, ''), width: 104, tap: open },
    { title: '分项', text: (row) => row.categoryLibraryName || '自定义' },
    { title: '指标', text: (row) => row.targetName, width: 104 },
    { title: '检查单位', text: (row) => row.creatorUnitName ?? row.creatorunitname, width: 128 },
    { title: '检查人', text: (row) => row.creatorUserName },
    { title: '检查时间', text: (row) => day(row.creationTime) },
    ...(stepsByCount[type] ?? []),
  ];
}
