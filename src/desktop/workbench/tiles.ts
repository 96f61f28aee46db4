/*
 * Holds the fixed list of workbench tiles and picks from it those that a viewer may see. A tile
 * names its page as a function that imports it, so a page's code is not loaded before it is asked
 * for. The workbench builds the Viewer from the user, the site and the server's answers, calls
 * tilesFor again when these change, and uses a tile's marks and count flag for its badges.
 */
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { PageSource } from '@app/core/navigator';
import { hasAnyRole } from '@app/core/user/audience';
import { settings } from '@app/settings';

/** What the tiles of a user depend on. */
export interface Viewer {
  /**
   * A single bit or several, compared with sets such as BUILDERS: 16 is in that set, 1 and 4 are
   * not.
   */
  roleType: number;
  /** The current site. */
  enterpriseId: string;
  /**
   * False until the server's answer or a remembered one says otherwise; the workbench then adds
   * the tile at the end.
   */
  isPicket: boolean;
  isPatrol: boolean;
  readsInstructions: boolean;
  /**
   * Worked out from the user's own projects, while the other flags come from the server's answers.
   */
  patrolsHazards: boolean;
  /** The external inspection service knows engineerings of the user. */
  hasCheckTasks: boolean;
}

/**
 * No plain object fits this type, so parameters written directly into a tile do not compile. They
 * have to pass through withParams, which checks them against the page and then casts.
 */
type CheckedParams = { readonly isChecked: never };

/**
 * The title also identifies the tile on the workbench. Two tiles with the same title would both
 * turn into the first one when the places are next arranged.
 */
export interface Tile {
  title: string;
  icon: string;
  page: PageSource<any>;
  /** A tile that has some is written `withParams({ … })`. */
  params?: CheckedParams;
  /** For whom the tile is; for everybody when left out. */
  isFor?: (viewer: Viewer) => boolean;
  /** The businesses, by their names in package-lists.ts, whose unsent records put a mark on the tile. */
  marks?: string[];
  /** Counts the matters that wait for the user's approval. */
  hasCount?: boolean;
}

/** Checks the parameters against the page. */
const withParams = <Page>(
  tile: Omit<Tile, 'page' | 'params'> & { page: PageSource<Page>; params: NoInfer<Partial<Page>> },
) => tile as unknown as Tile;

/** Sets of role types, as the sums of their codes. */
const BUILDERS = 2 | 8 | 16 | 32 | 64 | 128;
/**
 * Differs from BUILDERS in two codes: 2 is left out and 32768 is added.
 */
const OWNERS = 8 | 16 | 32 | 64 | 128 | 32768;

const isCity = ({ enterpriseId }: Viewer) => enterpriseId === settings.city;
const hasHazardPatrol = ({ enterpriseId }: Viewer) => enterpriseId === settings.hazardPatrol.tenant;

/**
 * Gives names such as 'threeLevel1048576'. One of the four with unsent records is enough to mark
 * the tile.
 */
const threeLevels = [1048576, 2097152, 4194304, 8388608].map((type) => `threeLevel${type}`);

/** The businesses of the app, in the order of the workbench. */
const tiles: Tile[] = [
  {
    title: '三级检查',
    icon: 'qv-check-c',
    // A third party has no check there.
    isFor: hasAnyRole(BUILDERS | OWNERS | 1),
    page: () => import('@app/safety/three-level/three-level-inspection-center.component'),
    marks: threeLevels,
  },
  {
    title: '六个100%',
    icon: 'qv-jhfk',
    page: () => import('@app/safety/six-percent/six-percent-inspection-list.page'),
    marks: ['sixPercent'],
  },
  {
    title: '安全验收',
    icon: 'qv-helmet-c',
    isFor: hasAnyRole(BUILDERS),
    page: () => import('@app/safety/equipment/dangerous-new-device-offline.page'),
    marks: ['securityPag', 'sec'],
  },
  {
    title: '检查评分',
    icon: 'qv-evaluation-c',
    isFor: hasAnyRole(BUILDERS | 1),
    page: () => import('@app/safety/scoring/smi-task-list.component'),
    marks: ['secMonth'],
  },
  {
    title: '危大工程',
    icon: 'qv-wdgc',
    isFor: hasAnyRole(BUILDERS),
    // Without `marks` the tile never shows unsent records, as isMarked then gives false.
    page: () => import('@app/dangerous/projects/dangerous-region-list.page'),
  },
  {
    title: '安全评价',
    icon: 'qv-aqpj',
    page: () => import('@app/safety/evaluation/safety-evaluation-plan-list.component'),
    marks: ['safetyEvaluation'],
  },
  {
    title: '班前教育',
    icon: 'qv-aqch',
    isFor: hasAnyRole(BUILDERS),
    page: () => import('@app/safety/education/morning-conference-region-list.page'),
    marks: ['edu'],
  },
  {
    title: '专项检查',
    icon: 'qv-handlens-c',
    page: () => import('@app/safety/special-check/special-task-list.page'),
    marks: ['seczx'],
  },
  withParams({
    title: '安全纠察',
    icon: 'qv-picket',
    // The same component serves the patrol tile below; `type` tells the two apart, and each has
    // its own mark.
    page: () => import('@app/safety/three-level/biz296-list.component'),
    params: { type: BatchType.PicketCheck, config: true },
    isFor: ({ isPicket }) => isPicket,
    marks: ['threeLevel16'],
  }),
  withParams({
    title: '安全巡查',
    icon: 'qv-patrol',
    page: () => import('@app/safety/three-level/biz296-list.component'),
    params: { type: BatchType.Patrol, config: true },
    isFor: ({ isPatrol }) => isPatrol,
    marks: ['threeLevel64'],
  }),
  {
    title: '公告通知',
    icon: 'qv-zghf',
    isFor: ({ readsInstructions }) => readsInstructions,
    page: () => import('@app/message/instructions/important-instruct-list.page'),
  },
  {
    title: '起重机械拆除确认',
    icon: 'qv-dismantle',
    isFor: hasAnyRole(BUILDERS),
    page: () => import('@app/dangerous/hoisting/hoisting-machinery-package.component'),
  },
  {
    title: '项目资料',
    icon: 'qv-folder',
    isFor: hasAnyRole(BUILDERS | 4),
    // Adding 4 to the set lets that role in here, while role 1, which has the scoring tile, stays
    // out.
    page: () => import('@app/dangerous/information/dangerous-menu.page'),
  },
  { title: '视频监控', icon: 'qv-stk-monitor', page: () => import('@app/media/video/project-list.component') },
  {
    title: '事项审批',
    icon: 'qv-approval',
    // The site alone decides here, whatever the role. As the tile has a count, the workbench
    // counts anew once its page has closed.
    isFor: (viewer) => isCity(viewer) || settings.approvalDistricts.includes(viewer.enterpriseId),
    page: () => import('@app/supervise/centre/enforcement-doc-center.page'),
    hasCount: true,
  },
  {
    title: '隐患巡查',
    icon: 'qv-danger',
    // Needs both the site and the user's project: someone who patrols hazards does not see the
    // tile while another site is current.
    isFor: (viewer) => hasHazardPatrol(viewer) && viewer.patrolsHazards,
    page: () => import('@app/safety/hazard/devices/danger-region-list.page'),
    marks: ['danger'],
  },
  {
    title: '检查任务',
    icon: 'qv-assess-c',
    isFor: ({ hasCheckTasks }) => hasCheckTasks,
    page: () => import('@app/safety/check-task/check-task-list.page'),
  },
  {
    title: '记录仪视频',
    icon: 'qv-recorder',
    page: () => import('@app/media/video/recorder/safety-video-project.page'),
  },
  {
    title: '实测实量',
    icon: 'qv-ruler-c',
    page: () => import('@app/measure/packages/measure-offline-projects.page'),
    marks: ['b1'],
  },
  {
    title: '安全实测',
    icon: 'qv-gauge',
    page: () => import('@app/measure/packages/safety-measure-project-list.page'),
    marks: ['b512Measure'],
  },
  {
    title: '预设点位',
    icon: 'qv-mark',
    page: () => import('@app/measure/preset/preset-points.page'),
    marks: ['points'],
  },
  {
    title: '工序验收',
    icon: 'qv-buildprint-c',
    page: () => import('@app/acceptance/packages/offline-packages.page'),
    marks: ['b16384'],
  },
  {
    title: '日常巡检',
    icon: 'qv-qc-c',
    page: () => import('@app/problem/packages/region-package-list.page'),
    marks: ['b256'],
  },
  withParams({
    title: '安全巡检',
    icon: 'qv-inspection',
    // The same page as for the tile above, which passes no parameters; `batchType` makes the
    // difference.
    page: () => import('@app/problem/packages/region-package-list.page'),
    params: { batchType: BatchType.SafetyInspection },
    marks: ['b512'],
  }),
  {
    title: '材料验收',
    icon: 'qv-material-c',
    page: () => import('@app/material/review/material-examine-list.component'),
    marks: ['material'],
  },
  withParams({
    title: '材料检测',
    icon: 'qv-test',
    isFor: isCity,
    // `next` is a page source too and is handed over uncalled, so opening the project tree does
    // not yet load the second page.
    page: () => import('@app/widgets/project/project-tree.page'),
    params: { next: () => import('@app/material/witness/witness-inspection.component') },
  }),
  {
    title: '形象进度上报',
    icon: 'qv-picture',
    page: () => import('@app/progress/scene/progress-project-list.page'),
    isFor: hasAnyRole(BUILDERS | 1),
    marks: ['scene'],
  },
  {
    title: '问题关闭',
    icon: 'qv-problem-off',
    page: () => import('@app/problem/stage/problem-list.component'),
    marks: ['bOffline'],
  },
  {
    title: '分工配置',
    icon: 'qv-division',
    // Shares its mark with the tile above, so unsent records of that business show on both.
    page: () => import('@app/problem/division/problem-region-list.page'),
    marks: ['bOffline'],
  },
  withParams({
    title: '巡检关闭',
    icon: 'qv-record-c',
    // hasAnyRole returns a function, which has to be called with the viewer before it can be
    // combined. At this site role 16 passes and role 1 does not.
    isFor: (viewer) => hasAnyRole(OWNERS)(viewer) && hasHazardPatrol(viewer),
    page: () => import('@app/widgets/project/project-tree.page'),
    params: { next: () => import('@app/supervise/daily/inspection-close.component') },
  }),
  {
    title: '文书关闭',
    icon: 'qv-form-c',
    // The letter may stand anywhere in the site's id: with the letter X, an id 12X7 would pass.
    isFor: (viewer) => isCity(viewer) || viewer.enterpriseId.includes(settings.citySiteLetter),
    page: () => import('@app/supervise/closure/download-list.component'),
    marks: ['documentOff'],
  },
  {
    title: '隐患图谱',
    icon: 'qv-contrast',
    isFor: isCity,
    page: () => import('@app/supervise/hazard-diagram/hiddendanger-diagram.component'),
  },
];

/**
 * Only a missing `isFor` becomes true; `||` in place of `??` would turn each false into true as
 * well and show every tile. The order of the list is kept, and the tiles are the shared objects,
 * not copies, so callers must not change them.
 */
export const tilesFor = (viewer: Viewer): Tile[] => tiles.filter(({ isFor }) => isFor?.(viewer) ?? true);
