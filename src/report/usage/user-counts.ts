/*
 * Groups usage rows by project and builds a tree of user counts from them: project, region, party.
 * Numbers enter at the party rows, and `summed` adds them up twice, first for the region and then
 * for the project.
 */
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { RegionUsage } from '@app/api/v2/reports/usage-report.model';
import { groupedBy } from '@app/core/values/grouped-by';
import type { FoldRow } from '../folding/fold-rows';

/** A project, a region or a party with the number of its users. */
export interface UserCount extends FoldRow {
  num: number;
  /** Only on the row of a party. */
  party?: { regionId: string; type: number };
}

/**
 * In order: the label, the field of the usage row that holds the count, and the enterprise type.
 */
const parties = [
  ['施工单位', 'mainNum', EnterpriseType.Construction],
  ['监理单位', 'superNum', EnterpriseType.Supervision],
  ['项目', 'partyNum', EnterpriseType.Developer],
] as const;

const summed = (name: string, children: UserCount[]): UserCount => ({
  name,
  children,
  num: children.reduce((sum, { num }) => sum + num, 0),
});

/**
 * A missing count becomes 0, since an undefined one would turn the sums above it into NaN.
 */
const regionCount = ({ regionId, regionName, ...counts }: RegionUsage) =>
  summed(
    regionName,
    parties.map(([name, count, type]) => ({ name, num: counts[count] ?? 0, party: { regionId, type } })),
  );

export const userCounts = (rows: RegionUsage[]): UserCount[] =>
  groupedBy(rows, (row) => row.projectId).map((regions) => summed(regions[0].projectName, regions.map(regionCount)));
