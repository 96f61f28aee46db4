/*
 * Builds the columns of the report of deliveries, one row for each batch. The configured
 * `acceptanceRole` decides whose name stands as acceptor and whether the two groups of reviewers
 * follow; `tap` is attached to the batch number alone.
 */
import dayjs from 'dayjs';
import { BatchCompletion, type MaterialReportRow } from '@app/api/v2/materials/material.model';
import { DAY } from '@app/widgets/dates/date-range';
import type { ColumnGroup, ReportColumns } from '@app/widgets/report/report-columns';
import type { MaterialConfig } from '../store/material-config';

/**
 * `party` is the prefix of the fields read: 'super' gives `superName` and `superDate`. The date is
 * tested before it is formatted because dayjs takes undefined for the present moment, which would
 * show today for a review that has no date.
 */
const reviewer = (title: string, party: 'super' | 'party'): ColumnGroup<MaterialReportRow> => ({
  title,
  columns: [
    { title: '验收人', text: (row) => row[`${party}Name`], width: 72 },
    { title: '验收时间', text: (row) => row[`${party}Date`] && dayjs(row[`${party}Date`]).format(DAY), width: 96 },
  ],
});

/** Where any party accepts, nobody reviews: the one who recorded a batch is its acceptor. */
export function recordColumns(
  { acceptanceRole }: MaterialConfig,
  tap: (row: MaterialReportRow) => void,
): ReportColumns<MaterialReportRow> {
  const isAny = acceptanceRole === 'any';
  return [
    { title: '批次编号', text: (row) => row.batchNumber, width: 120, tap },
    { title: '项目', text: (row) => row.regionName, width: 100 },
    { title: '验收人', text: (row) => (isAny ? row.creatorUserName : row.mainName), width: 64 },
    { title: '总数', text: (row) => row.total, width: 48 },
    { title: '合格', text: (row) => row.hg, width: 48 },
    { title: '不合格', text: (row) => row.bhg, warns: (row) => row.bhg > 0, width: 56 },
    { title: '送检中', text: (row) => row.sjz, width: 56 },
    {
      title: '是否完成',
      // Compared as a number, so "2" and 2 count alike; a missing status becomes NaN and reads as
      // still open.
      text: (row) => (Number(row.status) === BatchCompletion.Done ? '已完成' : '验收中'),
      width: 72,
    },
    ...(isAny ? [] : [reviewer('监理单位', 'super'), reviewer('项目部', 'party')]),
  ];
}
