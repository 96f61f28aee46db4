/*
 * Builds a station's inspection plans for one project's stages, derives from them the step history
 * and photo groups of their contents, and later moves handed-in contents on. Operations and photo
 * groups are read from the dailyPlans table, so their ids match the plans. verifyPlans changes the
 * plan objects in place and appends to the operations; a plan takes part in it only once its
 * verifiedAt is set to a time that has passed.
 */
import {
  RectifyState,
  type ContentOperation,
  type DailyPlan,
  type SupervisionTeam,
} from '../../../src/api/v2/progress/daily-plan.model';
import { dailyGroup } from '../../../src/supervise/station/file-groups';
import { daysFromNow, now } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { projectsOf, regions } from '../base/regions';

export const DAILY_STATION = 'PELTO01001';

const { ToRectify, ToVerify, Closed, Returned } = RectifyState;

export const supervisionTeams: SupervisionTeam[] = [
  { id: 'team0', name: '青溪区质量安全监督站' },
  { id: 'team1', name: '监督一组', parentId: 'team0', members: [{ accountNumber: '2011', name: '冯涛' }] },
  { id: 'team2', name: '监督二组', parentId: 'team0', members: [{ accountNumber: '2012', name: '蒋敏' }] },
];

/**
 * Looked up by a content's position in its plan, so an entry of inspections may hold at most three
 * states.
 */
const situations = ['配电箱未上锁，一闸多机', '现场裸土未覆盖，扬尘措施不到位', '消防通道被材料占用'];

/** The states of each plan's contents. The first is the plan's own. */
const inspections: number[][] = [
  [ToRectify, ToRectify],
  [Returned, Closed, Closed],
  [ToVerify],
  ...Array(12).fill([Closed]),
];

export interface StationPlan extends DailyPlan {
  /** When the inspectors will have looked at what was handed in. */
  verifiedAt?: number;
}

/** The district's station has inspected each stage of the district's first project. */
export const dailyPlans = (site: Site) =>
  new Table<StationPlan>(
    projectsOf(site.get(regions), 'MIRNA')[0].children.flatMap((stage, stageIndex) =>
      inspections.map((states, index) => {
        const id = `plan${stage.sourceId}-${index + 1}`;
        // Index 0 was inspected yesterday, index 1 ten days ago and index 14, the last, 127 days
        // ago.
        const time = daysFromNow(-1 - 9 * index);
        return {
          id,
          machNumber: `青监检字第${stageIndex + 1}${String(index + 1).padStart(2, '0')}号`,
          name: `${stage.fullName}日常监督检查`,
          projectId: DAILY_STATION + stage.sourceId,
          teamId: supervisionTeams[1 + (index % 2)].id,
          rectifyState: states[0],
          time,
          checkDate: time,
          creationTime: time,
          rectifyLimit: 7,
          planUsersDtos: [{ name: '冯涛' }, { name: '蒋敏' }],
          planContentDtos: states.map((rectifyState, number) => ({
            id: `${id}-${number + 1}`,
            planId: id,
            rangeId: `range${number + 1}`,
            rectifyState,
            situation: situations[number],
          })),
        };
      }),
    ),
  );

const REMARKS: Record<number, string> = {
  [ToRectify]: '请限期整改',
  [ToVerify]: '已按要求整改',
  [Closed]: '经现场复查，整改到位',
  [Returned]: '隐患未消除，请继续整改',
};

function operation(planId: string, planContentId: string, action: number, time: string): ContentOperation {
  const [operateUserName, operateUserPhone] = action === ToVerify ? ['周晓梅', '13800001003'] : ['冯涛', '13900002011'];
  return {
    ...{ enterpriseId: DAILY_STATION, planId, planContentId, operateUserName, operateUserPhone },
    operateAction: action,
    operateDescribe: REMARKS[action],
    operateDateTime: time,
  };
}

/** The steps of all contents, the oldest first. */
export const contentOperations = (site: Site): ContentOperation[] =>
  site
    .get(dailyPlans)
    .all()
    .flatMap(({ planContentDtos, time }) =>
      planContentDtos.flatMap(({ id, planId, rectifyState }) => {
        // The set drops a state that is already on the way and keeps the order: ToVerify gives
        // ToRectify, ToVerify; Returned gives ToRectify, ToVerify, Returned. verifyPlans relies on
        // the latest step of a content standing last.
        const actions = rectifyState === ToRectify ? [ToRectify] : new Set([ToRectify, ToVerify, rectifyState]);
        return [...actions].map((action) => operation(planId, id, action, time));
      }),
    );

export const dailyPhotoGroups = (site: Site) =>
  site
    .get(dailyPlans)
    .all()
    .flatMap(({ projectId, planContentDtos }) =>
      planContentDtos.map(({ planId, rangeId, id }) => dailyGroup(projectId, planId, rangeId, id)),
    );

/** The inspectors' work up to now: they return a rectification that came without a photo, and close the rest. */
export function verifyPlans(site: Site, hasPhoto: (group?: string) => boolean): void {
  const operations = site.get(contentOperations);
  // A plan without verifiedAt counts as Infinity and is passed over.
  for (const plan of site.get(dailyPlans).all(({ verifiedAt = Infinity }) => verifiedAt <= Date.now())) {
    for (const content of plan.planContentDtos.filter(({ rectifyState }) => rectifyState === ToVerify)) {
      // Must be looked up before the push below, since the new step brings no fileGroup and would
      // be found instead.
      const last = operations.findLast(({ planContentId }) => planContentId === content.id);
      content.rectifyState = hasPhoto(last?.fileGroup) ? Closed : Returned;
      operations.push(operation(plan.id, content.id, content.rectifyState, now()));
    }
    // One content that is not Closed keeps the whole plan at Returned, even if it was not up for
    // verification.
    plan.rectifyState = plan.planContentDtos.every(({ rectifyState }) => rectifyState === Closed) ? Closed : Returned;
    // Has to be undefined and not null: the default Infinity applies only to undefined, while null
    // <= Date.now() holds and would have the plan verified on each call.
    Object.assign(plan, { verifiedAt: undefined, lastModificationTime: now() });
  }
}
