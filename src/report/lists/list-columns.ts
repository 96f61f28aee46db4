/*
 * Column definitions and party helpers that the report lists share. A column takes its cell text,
 * and for a rate its warning, from functions of the row, so a page can spread one and replace
 * single parts such as `tap` or `warns`. `partyColumns` groups the columns of one party under its
 * title, and `partyRate` feeds the rate shown in that group.
 */
import type { CheckingParty } from '@app/api/v2/checks/batch.model';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import { Velmor } from '@app/core/velmor';
import { checkOf, partyCheck, percentText } from '@app/measure/checks/party-fields';
import { monthAndDay } from '@app/widgets/dates/date-range';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import { endOf, type ColumnGroup, type ReportColumn } from '@app/widgets/report/report-columns';

export const LOW_RATE = 0.8;

export const businessName = (batchType: number) => new CodeNamePipe().transform(batchType, 1);

/**
 * Built anew on each call, so the developer's name is read from the configuration at that moment;
 * an empty name falls back to 甲方.
 */
export const partyTitle = (party: CheckingParty): string =>
  ({
    main: '施工单位',
    super: '监理单位',
    project: '项目',
    partyA: String(Velmor.config.get('party:name') || '甲方'),
    third: '第三方',
  })[party];

export const regionColumn = <Row extends { regionName?: string }>(
  tap: (row: Row) => void,
  dots?: string,
): ReportColumn<Row> => ({
  title: '部位',
  ...endOf((row) => row.regionName, 13, dots),
  width: 76,
  tap,
});

export const libraryColumn: ReportColumn<{ libraryName?: string }> = {
  title: '分部分项',
  text: (row) => row.libraryName,
  width: 76,
  isLeftAligned: true,
};

export const rateColumn = <Row>(rateOf: (row: Row) => number | undefined): ReportColumn<Row> => ({
  title: '合格率',
  text: (row) => percentText(rateOf(row)),
  // A row without a rate counts as 1 and does not warn. The limit itself passes: 0.79 warns, 0.8
  // does not.
  warns: (row) => (rateOf(row) ?? 1) < LOW_RATE,
  width: 68,
});

/** Who of a party checked, what he found (the pass rate, unless other columns say it), and when. */
export function partyColumns(
  party: CheckingParty,
  findings = [rateColumn((row: QualityReportRow) => partyRate(row, party))],
): ColumnGroup<QualityReportRow> {
  return {
    title: partyTitle(party),
    columns: [
      { title: '检查人', text: (row) => partyCheck(row, party).userName, width: 60 },
      ...findings,
      { title: '日期', text: (row) => monthAndDay(partyCheck(row, party).date), width: 56 },
    ],
  };
}

/** Of the last check, else of the first. A party that has found 0 and nothing else has that rate. */
export const partyRate = (row: QualityReportRow, party: CheckingParty) =>
  partyCheck(row, party).rate ?? checkOf(row, party, 'Last').rate ?? undefined;
