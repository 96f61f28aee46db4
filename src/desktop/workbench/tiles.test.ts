/*
 * Checks which tiles viewers get who differ from `nobody` in a few fields. The titles that
 * everybody has are taken out first, and the rest is compared as one string, so the order counts
 * too.
 */
import { settings } from '@app/settings';
import { tilesFor, type Viewer } from './tiles';

/**
 * Role type 0 does not mean no tiles: the first case expects the builders' tiles for it.
 */
const nobody: Viewer = {
  roleType: 0,
  enterpriseId: '',
  isPicket: false,
  isPatrol: false,
  readsInstructions: false,
  patrolsHazards: false,
  hasCheckTasks: false,
};
const { tenant } = settings.hazardPatrol;

/**
 * Split at the blanks, so a title must not contain one.
 */
const everybody =
  '六个100% 安全评价 专项检查 视频监控 记录仪视频 实测实量 安全实测 预设点位 工序验收 日常巡检 安全巡检 材料验收 问题关闭 分工配置';
/**
 * In workbench order; the last case appends the one tile that its site adds.
 */
const builders = '三级检查 安全验收 检查评分 危大工程 班前教育 起重机械拆除确认 项目资料 形象进度上报';

/** The tiles that not everybody has. */
const own = (viewer: Partial<Viewer>) =>
  tilesFor({ ...nobody, ...viewer })
    .map(({ title }) => title)
    .filter((title) => !everybody.split(' ').includes(title))
    .join(' ');

describe('tilesFor', () => {
  it.each<[Partial<Viewer>, string]>([
    [{}, builders],
    [{ roleType: 2 }, builders],
    [{ roleType: 128 }, builders],
    [{ roleType: 1 }, '三级检查 检查评分 形象进度上报'],
    [{ roleType: 4 }, '项目资料'],
    [{ roleType: 4, enterpriseId: settings.city }, '项目资料 事项审批 材料检测 文书关闭 隐患图谱'],
    [{ roleType: 4, isPicket: true, isPatrol: true, readsInstructions: true }, '安全纠察 安全巡查 公告通知 项目资料'],
    [{ roleType: 4, patrolsHazards: true }, '项目资料'],
    [{ roleType: 4, patrolsHazards: true, enterpriseId: tenant }, '项目资料 隐患巡查'],
    [{ roleType: 4, hasCheckTasks: true }, '项目资料 检查任务'],
    [{ roleType: 1, enterpriseId: tenant }, '三级检查 检查评分 形象进度上报'],
    [{ roleType: 16, enterpriseId: tenant }, `${builders} 巡检关闭`],
  ])('gives %j: %s', (viewer, titles) => expect(own(viewer)).toBe(titles));
});
