/*
 * Serves two kinds of check, the six-item inspections and the special checks, along with the list
 * of special tasks still to be done. Both reports take their matters from `checksOf` and break
 * them into items with `itemsOf`, which joins each target with its library and its rectification
 * records. Closing state and pass status are worked out from these items for a single item as well
 * as for a whole check. Nothing here writes to the store: a task leaves the list once a matching
 * matter is found among the stored ones.
 */
import dayjs from 'dayjs';
import { siteOf } from '../../../src/api/region-ids';
import { BatchType, PointResult, type TargetValuePoint } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { ClosingState, InspectionResult, SixPercentResult } from '../../../src/api/v2/reports/safety-report.model';
import { NOT_INVOLVED, RETURNED, SpecialCheckTargetFlags } from '../../../src/api/v2/safety/special-check.model';
import { daysFromNow } from '../../dates';
import { answers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { libraries } from '../../site/base/libraries';
import { people } from '../../site/base/people';
import { projectsOf, regions } from '../../site/base/regions';
import { files } from '../../site/files';
import { batches, matters, rectifications } from '../../site/quality/batches';
import { problemId, type Matter } from '../../site/quality/check-records';
import { itemChecks, specialTasks } from '../../site/safety/item-checks';

/**
 * An `unknown[]` takes any status in `includes` without a cast.
 */
const CLOSING: unknown[] = [RectifyAction.Close, RectifyAction.ConfirmUnable, RectifyAction.ConfirmDone];

/** What a check holds of each target, in the order of the libraries. */
function itemsOf(site: Site, matter: Matter) {
  // `flatMap` makes a new array, so the sort leaves the stored libraries as they are. Only the
  // first point of each target is used, which means that each target must have at least one.
  return matter.libraries
    .flatMap(({ targets }) => targets)
    .sort((one, other) => one.targetId.localeCompare(other.targetId))
    .map(({ libraryId, targetId, problemLevel, values: [point] }) => {
      const library = site.get(libraries).find(libraryId);
      // The same id keys the rectification records and is handed out as `targetValueId` in the
      // six-item report.
      const id = problemId(matter.id, targetId, point.id);
      const isProblem = point.result !== PointResult.Pass;
      const steps = site.get(rectifications).find(id)?.records ?? [];
      // Any result other than a pass is a problem, and it stays open until one of its steps is a
      // closing one. A `problemLevel` that is missing, 0 or not a number gives `NoProblem` as the
      // conclusion.
      return {
        id,
        point,
        isProblem,
        isOpen: isProblem && !steps.some(({ status }) => CLOSING.includes(status)),
        conclusion: Number(problemLevel) || InspectionResult.NoProblem,
        libraryName: library?.name ?? '',
        target: library?.targets.find((target) => target.id === targetId),
      };
    });
}

/**
 * Takes one item or many. With no items at all the state is closed.
 */
const closingOf = (...items: { isOpen: boolean }[]) =>
  items.some(({ isOpen }) => isOpen) ? ClosingState.Open : ClosingState.Closed;

/**
 * A single problem fails the whole set; an empty set passes.
 */
const passStatusOf = (...items: { isProblem: boolean }[]) =>
  items.some(({ isProblem }) => isProblem) ? SixPercentResult.Fail : SixPercentResult.Pass;

/** The newest first. */
function checksOf(site: Site, batchType: number, places: string, from = '', to = '9'): Matter[] {
  // The day is compared as text with the bounds, both included. The default '9' sorts after years
  // beginning with 1 or 2, so it sets no upper end.
  const dayOf = ({ checkedDate }: Matter) => dayjs(checkedDate).format('YYYY-MM-DD');
  // Places match in both directions: asking for '0102' finds a check at '010203' inside it and
  // also one at '01', which contains it. Several places may be given, separated by commas.
  return site
    .get(matters)
    .all((matter) => matter.batchType === batchType && dayOf(matter) >= from && dayOf(matter) <= to)
    .filter(({ regionId }) => places.split(',').some((id) => regionId.startsWith(id) || id.startsWith(regionId)))
    .sort((one, other) => dayjs(other.checkedDate).diff(one.checkedDate));
}

const nameOf = (site: Site, { regionId }: Matter) => site.get(regions).find(regionId)?.fullName ?? '';

/** The list as it was sent; the options of a multiple choice as JSON. */
function answerOf({ values }: TargetValuePoint, target?: { flags?: number; tags?: string }) {
  // Other kinds of target give their values unchanged, or undefined if there are none.
  if (target?.flags !== SpecialCheckTargetFlags.MultipleChoice) return values.length ? values : undefined;
  const options: { id: string }[] = JSON.parse(target.tags!);
  // `String` turns a list into comma-separated text, so a list and a ready-made text are read
  // alike. The result follows the order of the options: with options a, b and c, the values c and
  // a give a and then c.
  return JSON.stringify(options.filter(({ id }) => String(values).split(',').includes(id)));
}

export default answers({
  /** With `MySelf` the checks of the user's own unit; the administrator has none and sees all. */
  'reports.querySixItemInspectionReport': (asked, { site, user }) => {
    const { enterpriseId, RegionIds, FromDate, ToDate, Options, MySelf, Skip, Limit } = asked;
    // Checks belong to a unit through the person who created them, so those made by colleagues
    // count too.
    const isOwn = ({ creatorUserId }: Matter) => site.get(people).find(creatorUserId)?.unit === user.unit;
    // Without regions the whole site is searched. A `MySelf` of '0' is a number equal to zero and
    // therefore turns the filter off.
    const rows = checksOf(site, BatchType.SixPercentCheck, RegionIds || siteOf(enterpriseId), FromDate, ToDate)
      .filter((matter) => !Number(MySelf) || !user.unit || isOwn(matter))
      .map((matter) => {
        const items = itemsOf(site, matter);
        return {
          regionName: nameOf(site, matter),
          checkedTime: dayjs(matter.checkedDate).format('YYYY-MM-DD HH:mm'),
          checkUserName: matter.checkedUser ?? '',
          passStatus: passStatusOf(...items),
          options: closingOf(...items),
          result: items.map((item) => ({
            lib_LibraryName: item.libraryName,
            passStatus: passStatusOf(item),
            options: closingOf(item),
            targetValueId: item.id,
            groupId: item.point.groupId,
          })),
        };
      });
    // The closing state is filtered before the page is cut, so that pages are filled from matching
    // rows only. A missing `Options` becomes -1, a mask with all bits set.
    return page(
      rows.filter(({ options }) => options & Number(Options ?? -1)),
      Skip,
      Limit,
    );
  },

  /** A task is listed until its check has come; a returned one until it has come again. */
  'safe.querySpecialTaskApp': ({ enterpriseId }, { site }) => {
    // The batches in `itemChecks`; a check from one of them does not settle a task that was
    // returned.
    const first = site.get(itemChecks).map(({ batch }) => batch.id);
    // Tasks refer to projects by their position in this list, so projects without tasks may be
    // dropped only after the positions have been used.
    return projectsOf(site.get(regions), siteOf(enterpriseId))
      .map((project, position) => ({
        id: project.id,
        name: project.name,
        status: project.status,
        data: specialTasks
          .filter(({ id, projects, stateOf }) => {
            // For a task that was not returned, any check counts. For a returned one, a check from
            // a batch in `first` leaves the task listed, and a check with another batch id removes
            // it.
            const counts = ({ batchId }: Matter) => stateOf(position) !== RETURNED || !first.includes(batchId);
            const sent = site.get(matters).all(({ bid, regionId }) => bid === id && regionId === project.id);
            return projects.includes(position) && !sent.some(counts);
          })
          .map(({ id, taskName, began, restDay, stateOf }) => ({
            id,
            taskName,
            restDay,
            projectId: project.id,
            projectName: project.name,
            startTime: daysFromNow(-began),
            shipState: stateOf(position),
            remark: stateOf(position) === RETURNED ? '消防器材的照片不清晰，请重新检查后提交。' : undefined,
          })),
      }))
      .filter(({ data }) => data.length);
  },

  'safe.professionalCheckReport': (asked, { site }) => {
    const { enterpriseId, RegionId, FromDate, ToDate, ColseState, ResultState, Skip, Limit } = asked;
    const rows = checksOf(site, BatchType.SpecialCheck, RegionId || siteOf(enterpriseId), FromDate, ToDate)
      .map((matter) => {
        const { id: matterId, batchId: id, regionId, checkedUnit, checkedUser, checkedDate } = matter;
        const items = itemsOf(site, matter);
        // `id` is the batch, which is also what the detail request asks by; the matter has its own
        // field. Without items the maximum would be -Infinity, so `NOT_INVOLVED` is given instead.
        // A check without problems has no `resultStatus` and drops out as soon as `ColseState` is
        // set.
        return {
          ...{ id, matterId, regionId, checkedUnit, checkedUser, checkedDate },
          region: nameOf(site, matter),
          name: site.get(batches).find(id)?.name ?? '',
          targetResultMax: items.length ? Math.max(...items.map(({ conclusion }) => conclusion)) : NOT_INVOLVED,
          passStatus: passStatusOf(...items),
          resultStatus: items.some(({ isProblem }) => isProblem) ? closingOf(...items) : undefined,
        };
      })
      .filter(({ targetResultMax }) => !ResultState || targetResultMax === Number(ResultState))
      .filter(({ resultStatus }) => !ColseState || resultStatus === Number(ColseState));
    return page(rows, Skip, Limit);
  },

  'safe.professionalCheckReportDetail': ({ batchId = '' }, { site }) => {
    // The first matter of the batch supplies the details; a batch without one is refused below.
    const [matter] = site.get(matters).all((one) => one.batchId === batchId);
    if (!matter) throw new Refusal(404, '检查记录不存在');
    return {
      checkResults: itemsOf(site, matter).map(({ point, target, ...item }) => ({
        batchId,
        libraryId: point.libraryId,
        libraryName: item.libraryName,
        targetId: point.targetId,
        targetName: target?.name ?? '',
        result: item.conclusion,
        values: answerOf(point, target),
        status: closingOf(item),
        groupId: point.groupId,
      })),
    };
  },

  /** Every sheet is the same sample document. */
  'safe.exportProfessionalCheckReportDetail': (_, { site }) => ({
    ...site.get(files).find('rectification-notice.pdf')!,
    name: '专项检查记录表.pdf',
  }),
});
