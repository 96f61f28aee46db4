/*
 * Makes the sub-projects reported before the start, from the short table `planned`. `firstReports`
 * looks up the category and its libraries, turns the chosen targets into grade entries and derives
 * the levels from them. Its result is then split: `dangerousProjects` keeps the project without
 * its record, and `dangerousOperations` keeps the record as the first operation. Both start from
 * the same reports, so their ids match.
 */
import { LibraryType } from '../../../src/api/v2/checks/library.model';
import {
  DangerousAction,
  DangerousStatus,
  type DangerousOperationRecord,
  type DangerousProject,
} from '../../../src/api/v2/safety/dangerous.model';
import { GradeTag, GradeType, levelOf } from '../../../src/dangerous/grading/levels';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { categories, libraries } from '../base/libraries';

export type Operation = DangerousOperationRecord & { creatorUserId: number };

const FIRST_STAGE = 'STUVK010010000100001';
const SECOND_STAGE = 'STUVK010010000100002';

/** `grades` names the position of the target in each of the category's libraries, and the number that led to it. */
const planned: [regionId: string, category: string, place: string, daysAgo: number, grades: [number, string?][]][] = [
  [FIRST_STAGE, '深基坑', '地下室基坑', 60, [[1, '9.5'], [1], [1, '6'], [1]]],
  [FIRST_STAGE, '高大模板', '1#楼大堂高支模', 12, [[0, '9'], [1]]],
  [
    FIRST_STAGE,
    '落地式脚手架',
    '2#楼外架',
    3,
    [
      [1, '26'],
      [2, '12'],
    ],
  ],
  [SECOND_STAGE, '深基坑', '二期基坑', 20, [[0, '14'], [0], [1, '4'], [1]]],
];

/** What has been reported before, as the phone sends a report. */
export const firstReports = (site: Site): DangerousProject[] =>
  planned.map(([regionId, categoryName, implementName, daysAgo, grades], index) => {
    // Numbered from 1 by row, so the first row gives `dangerous-1-first` and `report-1`.
    // Reordering the rows moves these ids, and with them the photo groups built from them, to
    // other projects.
    const [id, recordId] = [`dangerous-${index + 1}-first`, `report-${index + 1}`];
    // The filter by type is needed because the grading tree holds categories of the same names.
    const kinds = site.get(categories).all(({ type }) => type === LibraryType.DangerousProject);
    // The name must match a subcategory exactly; an unknown one throws here.
    const categoryId = kinds.flatMap(({ children }) => children).find(({ name }) => name === categoryName)!.id;
    const own = site.get(libraries).all((library) => library.categoryId === categoryId);
    // Each library needs an entry in `grades` at its position, otherwise the destructuring fails.
    // For the first row, `[1, '9.5']` picks 5~12 for the excavation depth and `[1]` picks 周边有建筑物.
    // The typed number isn't compared with the range, so the two have to be kept in agreement by
    // hand.
    const entries = own.map((library, position) => {
      const [choice, typed] = grades[position];
      const { id: targetId, name: targetName, options } = library.targets[choice];
      const where = {
        id: `${recordId}-${position}`,
        dangerousId: id,
        recordId,
        libraryId: library.id,
        libraryName: library.name,
      };
      // `options` carries the target's level and `type` the library's static or dynamic flag;
      // `levelOf` works from these entries. Where no number was typed, the target's name describes
      // the situation.
      return {
        ...where,
        targetId,
        targetName,
        options,
        situation: typed ?? targetName,
        tag: GradeTag.Level,
        type: library.flags!,
      };
    });
    // The end is 90 days after the start: a project begun 60 days ago ends in 30 days.
    const work = { implementName, implementDate1: daysFromNow(-daysAgo), implementDate2: daysFromNow(90 - daysAgo) };
    // Computed once because the project and its record both carry it; the static level goes on the
    // project alone.
    const dynamicLevel = levelOf(entries, GradeType.Dynamic);
    return {
      ...work,
      id,
      regionId,
      categoryId,
      categoryName,
      status: DangerousStatus.UnderWay,
      staticLevel: levelOf(entries, GradeType.Static),
      dynamicLevel,
      lastModificationTime: work.implementDate1,
      record: {
        ...work,
        id: recordId,
        dangerousId: id,
        action: DangerousAction.Report,
        gradeDetailRecord: entries,
        dynamicLevel,
      },
    };
  });

/** A report as the register keeps it. The two trees of categories differ only in their roots. */
export const registered = ({ record, ...report }: DangerousProject): DangerousProject => ({
  ...report,
  name: report.implementName,
  planStartDate: report.implementDate1,
  planEndDate: report.implementDate2,
  libCategoryId: report.categoryId?.replace(`${LibraryType.DangerousProject}`, `${LibraryType.DangerousGrading}`),
  details: [],
  records: [],
});

export const dangerousProjects = (site: Site) => new Table<DangerousProject>(site.get(firstReports).map(registered));

/**
 * An operation is dated like its project, by the start of the work, and all have the same creator.
 */
export const dangerousOperations = (site: Site) =>
  new Table<Operation>(
    site.get(firstReports).map(({ record, lastModificationTime }) => ({
      ...record!,
      creationTime: lastModificationTime,
      creationName: '孙立平',
      creatorUserId: 1012,
    })),
  );
