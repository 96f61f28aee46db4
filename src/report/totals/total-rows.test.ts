/*
 * Compares the rows of both total reports with the text lines of a fully unfolded table. Each line
 * joins name, count and rate, so a case checks order, nesting and number format at once.
 */
import { setExpanded, unfolded } from '../folding/fold-rows';
import { companyRows, organisationRows, type TotalRow } from './total-rows';

const settings = { showsParties: true, partyName: '甲方', sort: false };

/**
 * Everything is expanded first, so that nested rows turn up as lines too. A missing count prints
 * as nothing, but a missing rate would print as undefined, so rows without figures must have an
 * empty rate.
 */
function lines(rows: TotalRow[]): string[] {
  setExpanded(rows, true);
  return unfolded(rows).map(([{ name, count, rate }]) => `${name} ${count ?? ''} ${rate}`.trim());
}

describe('the total report', () => {
  // Parents come after their children, so the rows have to be joined by id and not by position.
  // The second record for p, with 99 points, must not replace the first, and project Q stays out
  // because its company has no record of level 1.
  const records = [
    { level: 3, projectId: 'p', mainTotal_PointNum: 7, mainPassRate: 0.8567, superTotal_PointNum: 0, superPassRate: 1 },
    { level: 3, projectId: 'p', mainTotal_PointNum: 99 },
    { level: 2, enterpriseId: 'c', projectId: 'p', projectName: 'P', total_PointNum: 7, passRate: 0 },
    { level: 2, enterpriseId: 'other', projectId: 'q', projectName: 'Q' },
    { level: 1, enterpriseId: 'c', enterpriseName: 'C', total_PointNum: 7, passRate: 1 },
  ];

  // 0 points give a dash even with a rate of 1, while 7 points with a rate of 0 give 0%. The party
  // without any figures shows its name only. Sorting turns the order of the parties round.
  it.each([
    [{}, ['施工方 7 85.67%', '监理 0 --', '甲方']],
    [{ sort: true }, ['甲方', '监理 0 --', '施工方 7 85.67%']],
    [{ showsParties: false }, []],
  ])('tells no points from no figure, with %j', (changed, parties) => {
    expect(lines(companyRows(records, { ...settings, ...changed }))).toEqual(['C 7 100%', 'P 7 0%', ...parties]);
  });
});

describe('the totals by party', () => {
  // For type 1 the count is 12 although the similar field beside it is 0. Type 256 uses the other
  // pair instead: 1 closed of 4 makes 25%.
  const figures = {
    mainTotal_PointNum: 0,
    mainTotalPointNum: 12,
    mainPassRate: 0.5,
    superTotal_PointNum: 0,
    mainNum: 4,
    mainCloseNum: 1,
    superNum: 0,
  };
  // The three nested records around the figures make one row each, and slice(3) cuts these off to
  // leave the parties.
  const parties = (type: number, sort: boolean) =>
    lines(
      organisationRows([{ children: [{ children: [{ children: [figures] }] }] }], type, { ...settings, sort }),
    ).slice(3);
  const developer = ['项目', '公司', '城市', '区域', '集团', '第三方'];

  it.each([
    [1, false, ['施工单位 12 50%', '监理单位 0 --', ...developer]],
    [1, true, [...developer, '监理 0 --', '施工方 12 50%']],
    [256, false, ['施工方 4 25%', '监理 0 0%', '项目部', '公司', '集团']],
  ])('of type %i, developer first: %s', (type, sort, expected) => expect(parties(type, sort)).toEqual(expected));
});
