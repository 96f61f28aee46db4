/*
 * Builds the nested rows of the total reports out of report records. companyRows receives one flat
 * list and joins it by level and by ids, while organisationRows follows the children that its
 * records already carry. Both shape their lines with points, and organisationRows turns to
 * problems for types other than measuring. PartySettings is read from the configuration beforehand
 * and passed in; it steers whether party lines are shown or marked, and in which order they come.
 */
import { BatchType } from '@app/api/v2/checks/batch.model';
import type {
  InspectingParty,
  MeasuringParty,
  PartyFigures,
  PartyTotalsRow,
  ProjectTotals,
} from '@app/api/v2/reports/comparison.model';
import { CompareLevel, type MeasurementCompareRow } from '@app/api/v2/reports/quality-report.model';
import { Velmor } from '@app/core/velmor';
import { percentText } from '@app/measure/checks/party-fields';
import type { FoldRow } from '../folding/fold-rows';

/** A line of a total report: a number of points or problems, and how many of them passed or were closed. */
export interface TotalRow extends FoldRow {
  id?: string;
  count?: number;
  rate: string;
}

/** How a tenant wants the parties shown. */
export interface PartySettings {
  showsParties: boolean;
  /** Of the developer. */
  partyName: string;
  /** The developer comes first. */
  sort: boolean;
}

/**
 * An unset or empty name falls back to 甲方, which does not contain 建设单位, so sort is then false and
 * the developer keeps its later place.
 */
export function partySettings(): PartySettings {
  const partyName = String(Velmor.config.get('party:name') || '甲方');
  return { showsParties: !!Velmor.config.get('total-report-switch'), partyName, sort: partyName.includes('建设单位') };
}

export const countsProblems = (type: number) =>
  type === BatchType.DailyInspection || type === BatchType.SafetyInspection;

/**
 * A count of 0 has no meaningful rate and shows --, whatever passRate says. An undefined count
 * does not take that branch: its rate still goes through percentText.
 */
const points = (name: string, count?: number, passRate?: number): TotalRow => ({
  name,
  count,
  rate: count === 0 ? '--' : percentText(passRate),
});

/**
 * The rate is the closed share: 8 problems with 6 closed give 0.75. If either number is missing,
 * percentText gets undefined instead of NaN. No problems at all give 0%, unlike the -- of points.
 */
const problems = (name: string, count?: number, closed?: number): TotalRow => ({
  name,
  count,
  rate: count === 0 ? '0%' : percentText(count && closed != null ? closed / count : undefined),
});

/** Companies, their projects, and the three parties of each. */
export function companyRows(records: MeasurementCompareRow[], settings: PartySettings): TotalRow[] {
  const of = (level: number) => records.filter((record) => record.level === level);
  const parties: [string, 'main' | 'super' | 'party'][] = [
    ['施工方', 'main'],
    ['监理', 'super'],
    [settings.partyName, 'party'],
  ];
  // Reversing in place touches nothing outside, as the array is made anew in each call. The
  // developer moves from last to first and 监理 stays in the middle.
  if (settings.sort) parties.reverse();

  // A project without a record at the Parties level still gets its three lines, with undefined
  // figures. The key is part of the property names: main reads mainTotal_PointNum and
  // mainPassRate.
  const partiesOf = (id?: string) => {
    const figures = of(CompareLevel.Parties).find(({ projectId }) => projectId === id);
    return parties.map(([name, key]) => points(name, figures?.[`${key}Total_PointNum`], figures?.[`${key}PassRate`]));
  };
  return of(CompareLevel.Company).map((company) => ({
    ...points(company.enterpriseName ?? '', company.total_PointNum, company.passRate),
    id: company.enterpriseId,
    children: of(CompareLevel.Project)
      .filter(({ enterpriseId }) => enterpriseId === company.enterpriseId)
      .map(({ projectId, projectName, total_PointNum, passRate }) => ({
        ...points(projectName ?? '', total_PointNum, passRate),
        children: settings.showsParties ? partiesOf(projectId) : undefined,
      })),
  }));
}

const measuring: [string, MeasuringParty][] = [
  ['施工单位', 'main'],
  ['监理单位', 'super'],
  ['项目', 'project'],
  ['公司', 'area'],
  ['城市', 'city'],
  ['区域', 'region'],
  ['集团', 'group'],
  ['第三方', 'third'],
];
/**
 * Cuts off the first two entries and appends them in reverse order under shorter labels, so the
 * list runs from 项目 to 第三方 and ends with 监理 and 施工方. The cut relies on those two staying at the
 * front of measuring.
 */
const measuringDeveloperFirst: typeof measuring = [...measuring.slice(2), ['监理', 'super'], ['施工方', 'main']];

const inspecting: [string, InspectingParty][] = [
  ['施工方', 'main'],
  ['监理', 'super'],
  ['项目部', 'project'],
  ['公司', 'company'],
  ['集团', 'party'],
];

/** Three levels of the organisation, and below the last all parties: points for measuring, else problems. */
export function organisationRows(records: PartyTotalsRow[], type: number, settings: PartySettings): TotalRow[] {
  const isMeasuring = type === BatchType.Measurement;
  const rowOf = (record: Omit<ProjectTotals, 'children'>, children?: TotalRow[]): TotalRow => {
    const name = record.enterpriseName || record.name || '';
    const { point, value, problemNum, problemCloseNum } = record;
    const row = isMeasuring ? points(name, point, value) : problems(name, problemNum, problemCloseNum);
    return { ...row, children: children ?? [] };
  };
  const partiesOf = (figures?: PartyFigures) =>
    isMeasuring
      ? (settings.sort ? measuringDeveloperFirst : measuring).map(([name, key]) => {
          // The count can come under two property names. A 0 under the first also gives way to the
          // second: 0 and 12 give 12, while 0 and undefined stay 0 and so show --.
          const count = figures?.[`${key}Total_PointNum`];
          return points(name, count || (figures?.[`${key}TotalPointNum`] ?? count), figures?.[`${key}PassRate`]);
        })
      : inspecting.map(([name, key]) => problems(name, figures?.[`${key}Num`], figures?.[`${key}CloseNum`]));
  // The figures of all parties lie together in the first child record of a project. The party
  // lines are made even if showsParties is off; isUnmarked is then true, as it is when the
  // developer comes first.
  const projectRow = (project: ProjectTotals) => ({
    ...rowOf(project, partiesOf(project.children?.[0])),
    isUnmarked: !settings.showsParties || settings.sort,
  });

  return records.map((top) =>
    rowOf(
      top,
      top.children?.map((company) => rowOf(company, company.children?.map(projectRow))),
    ),
  );
}
