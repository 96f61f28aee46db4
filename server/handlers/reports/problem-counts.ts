/*
 * Counts problems for each responsible unit and type of business. Both reports load problems
 * through problemsIn, group them by a text key and build a row from headOf and one count per
 * state. The first also splits by project; the second spans projects, adds a closing rate and is
 * paged. Each count tests the whole group anew with isCounted, which alone decides whether a
 * problem falls under several states.
 */
import { enterpriseOf, projectOf, siteOf } from '../../../src/api/region-ids';
import { ProblemOffCountType } from '../../../src/api/v2/reports/problem-report.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { answers } from '../../handlers';
import { page } from '../../page';
import { unitsOf } from '../../site/base/organisation';
import { problemsIn, type Problem } from '../../site/reports/report-figures';
import { isCounted } from './problems-off';

const { Open, Overdue, Submitted, Closed } = ProblemOffCountType;

/**
 * The blank keeps the two parts apart: unit "u1" with type 12 and unit "u11" with type 2 would
 * otherwise share the key "u112". Problems without a unit form a group of their own for each type.
 */
const unitAndBusiness = ({ accountabilityUnitId, batchType }: Problem) => `${accountabilityUnitId || ''} ${batchType}`;
const count = (problems: Problem[], type: number) => problems.filter((problem) => isCounted(type, problem)).length;
const unitOf = (id: string) => unitsOf(siteOf(id)).find((unit) => unit.id === id);

function headOf(problems: Problem[]) {
  // Unit and type are part of both grouping keys, so the first problem can speak for its group.
  const [{ accountabilityUnitId, accountabilityUnitName, batchType }] = problems;
  // The name in the unit list wins over the one that the problem carries; with neither, the row
  // reads 未分配.
  const unit = unitOf(accountabilityUnitId || '');
  return {
    accountabilityUnitId: accountabilityUnitId || '',
    accountabilityUnitName: unit?.name ?? (accountabilityUnitName || '未分配'),
    contractCode: unit?.contractCode ?? '',
    batchType,
    totalnum: problems.length,
  };
}

export default answers({
  'reports.problemOffStatistics': ({ enterpriseId, BatchType: batchType, ...asked }, { site }) => {
    const { Regionids: regionIds, Libraryids: libraryIds, BeginTime: fromDate, EndTime: toDate } = asked;
    const found = problemsIn(site, { enterpriseId, batchType, regionIds, libraryIds, fromDate, toDate });
    const items = groupedBy(found, (problem) => projectOf(problem.regionId) + unitAndBusiness(problem)).map(
      (problems) => {
        // The key begins with the project, so the first problem's region gives the right project
        // for the whole group.
        const [{ regionId, check }] = problems;
        return {
          ...headOf(problems),
          enterpriseId: enterpriseOf(regionId),
          enterpriseName: unitOf(enterpriseOf(regionId))?.name ?? '其他单位',
          projectId: projectOf(regionId),
          projectName: check.project?.name ?? '',
          rectifyNum: count(problems, Open),
          overTimeNum: count(problems, Overdue),
          verifyNum: count(problems, Submitted),
          closeNum: count(problems, Closed),
        };
      },
    );
    // Sorting is stable, so rows of one project keep the order in which their groups arose.
    return { items: items.sort((one, other) => one.projectId.localeCompare(other.projectId)) };
  },

  'reports.batchProblemOff': ({ enterpriseId, BatchType: batchType, RegionIds, LibraryIds, Skip, Limit }, { site }) => {
    const found = problemsIn(site, { enterpriseId, batchType, regionIds: RegionIds, libraryIds: LibraryIds });
    // The project is not in the key, so a unit has one row for each type across all its projects.
    // The closing rate is a fraction: 3 closed of 12 give 0.25.
    const rows = groupedBy(found, unitAndBusiness).map((problems) => ({
      ...headOf(problems),
      rectifynum: count(problems, Open),
      overTimenum: count(problems, Overdue),
      verifynum: count(problems, Submitted),
      closenum: count(problems, Closed),
      closerate: count(problems, Closed) / problems.length,
    }));
    // The largest groups come first, sorted before the cut so that the order holds across pages.
    return page(
      rows.sort((one, other) => other.totalnum - one.totalnum),
      Skip,
      Limit,
    );
  },
});
