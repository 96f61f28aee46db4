/*
 * Holds the catalogue of reports from which the report centre builds its menu. The order of groups
 * and entries here is the order on the screen, and `menuFor` leaves out what the predicate in the
 * last argument refuses; an entry without one is offered to everybody. Pages are given as import
 * functions, so their code is loaded when a report is opened and not with the menu. Several
 * entries share a page and differ just in the parameters: the six self-inspections open the same
 * component with another batch type and title. Group titles must stay unique, because the page
 * tracks groups by them.
 */
import { BatchType } from '@app/api/v2/checks/batch.model';
import { DocumentType } from '@app/api/v2/safety/enforcement.model';
import { PatrolKind } from '@app/api/v2/safety/safety-patrol.model';
import { hasAnyRole } from '@app/core/user/audience';
import { settings } from '@app/settings';
import type { Reader } from './reader';
import { chart, report, type ReportGroup } from './report-entry';

/** The contractor and every level of the developer, as the sum of their role types. */
const BUILDERS = 2 | 8 | 16 | 32 | 64 | 128;
/**
 * Differs from `BUILDERS` in two bits: 2 is left out and 32768 is added, which makes 33016 against
 * 250. The mask guards 建设单位月检记录表 alone. Role type 2 therefore gets the other five self-inspections
 * but not this one, while 32768 by itself gets this one and none of the others. Role type 8 is in
 * both masks and gets all six. The values are single bits, so masks are joined with `|`; adding
 * them with `+` would give a wrong mask as soon as two of them share a bit.
 */
const OWNERS = 8 | 16 | 32 | 64 | 128 | 32768;
/**
 * Joined to `BUILDERS` for the two forms that supervision shares, 安全纠察记录表 and 安全周检记录表, which gives
 * the mask 251. By itself, role type 1 sees those two entries and the group title above them.
 */
const SUPERVISION = 1;

/**
 * Both entries of 执法文书 carry this check, so on another site the group is left with no entries and
 * `menuFor` removes its title as well. The site is the one stored in the reader when `readerOf`
 * ran; after a change of site the menu has to be built again before this gives another answer.
 */
const isCity = ({ enterpriseId }: Reader) => enterpriseId === settings.city;
/**
 * The flag is worked out once in `readerOf`, from the configured region prefix or, without one,
 * from the project in the settings. It is false when nobody is signed in. A new patrol report
 * needs this check too: a single entry without it would keep the group 危险源巡查 visible for
 * everybody.
 */
const patrolsHazards = ({ isShowDangerSource }: Reader) => isShowDangerSource;

/** Every report of the app, one a line: text, icon, page, its parameters, and for whom it is. */
// prettier-ignore
export const reportMenu: ReportGroup[] = [
  { title: '质量记录', entries: [
    report('实测实量记录表', 'qv-ruler-c', () => import('../lists/reprot.page'), { type: BatchType.Measurement, reportTitle: '实测实量记录表' }),
    report('质量报表', 'qv-qc-c', () => import('../lists/report-table.page'), { type: BatchType.Measurement, reportTitle: '质量报表' }),
    report('监理抽检记录表', 'qv-assess-c', () => import('../lists/supervision-check-report.page'), { type: BatchType.Measurement }),
    report('工序验收记录表', 'qv-check-c', () => import('@app/acceptance/batch-lists/acceptance-batch-report.page')),
    report('工序验收汇总表', 'qv-buildprint-c', () => import('../panel-lists/check-summary-report.page')),
    report('验收批列表', 'qv-list', () => import('@app/acceptance/batch-lists/acceptance-batch-list.page')),
    report('日常巡检记录表', 'qv-record-c', () => import('../lists/routing-inspection-report.page'), { type: BatchType.DailyInspection, reportTitle: '日常巡检记录表' }),
    report('日常巡检质量报表', 'qv-form-c', () => import('../lists/quality-report.component'), { type: BatchType.DailyInspection, reportTitle: '日常巡检质量报表' }),
    report('防渗漏记录表', 'qv-form-c', () => import('../panel-lists/antiseep-report.page'), { reportTitle: '防渗漏记录表' }),
    report('优秀做法报表', 'qv-picture', () => import('../panel-lists/excellent-report.page')),
    report('材料验收记录', 'qv-material-c', () => import('@app/material/report/material-acceptance-record-report.page')),
  ] },
  { title: '对比与统计', entries: [
    report('总表', 'qv-report', () => import('../totals/compare-total-report.page'), { type: BatchType.Measurement }),
    report('各方总表', 'qv-report', () => import('../totals/total-report-party.page'), { type: BatchType.Measurement, reportTitle: '各方总表' }),
    report('实测实量对比表', 'qv-contrast', () => import('../contrast/contrast.page')),
    report('弱项指标报表', 'qv-ruler-c', () => import('../weak-targets/weak-target-report.page')),
    report('问题关闭统计表', 'qv-problem-off', () => import('../problem-counts/problem-report.page')),
    report('问题关闭报表', 'qv-problem-off', () => import('../problem-counts/problem-off-report.page')),
    report('软件使用统计', 'qv-gauge', () => import('../usage/soft-option-statistics.page')),
    report('程序使用报表', 'qv-gauge', () => import('../usage/appused-report.page')),
    report('设备条码报表', 'qv-patrol', () => import('../barcode/barcode-report.page')),
    report('质量综合看板', 'qv-gauge', () => import('../dashboard/quality-composite.page')),
  ] },
  { title: '进度图', entries: [
    chart('楼栋进度图', 'qv-building', () => import('@app/progress/mosaic/progress-mosaic-report.page')),
    chart('工序进度图', 'qv-building', () => import('@app/progress/mosaic/jx-mosaic-report.page')),
    chart('验收进度图', 'qv-contrast', () => import('@app/acceptance/charts/measure-progress-chart.page')),
    chart('马赛克进度图', 'qv-contrast', () => import('@app/acceptance/charts/mosaic-progress-chart.page')),
    report('计划进度', 'qv-gauge', () => import('@app/progress/plans/enterprise-chart.page')),
    report('计划日历', 'qv-month', () => import('@app/progress/plans/plan-calendar.page')),
  ] },
  { title: '安全记录', entries: [
    report('安全巡检记录表', 'qv-patrol', () => import('../lists/routing-inspection-report.page'), { type: BatchType.SafetyInspection, reportTitle: '安全巡检记录表' }),
    report('安全实测报表', 'qv-gauge', () => import('../panel-lists/region-safety-report.page'), { reportTitle: '安全实测报表' }),
    report('专项检查报表', 'qv-handlens-c', () => import('../special-inspection/special-inspection-report.page')),
    report('安全验收报表', 'qv-building', () => import('../safety-acceptance/safety-region-list.page')),
    report('专项检查记录表', 'qv-handlens-c', () => import('@app/safety/special-check/records/special-check-records.page'), { type: BatchType.SpecialCheck, SelfExamTitle: '专项检查记录' }),
    report('设施设备验收记录表', 'qv-helmet-c', () => import('@app/safety/equipment-report/equipment-acceptance-report.page')),
    report('安全验收记录表', 'qv-helmet-c', () => import('@app/safety/equipment-report/equipment-acceptance-filter.page')),
    report('扬尘治理月检', 'qv-jhfk', () => import('@app/safety/six-percent/report/six-percent-report-list.page')),
    report('班前教育记录表', 'qv-aqch', () => import('@app/safety/education/safe-morning-record.page')),
  ] },
  { title: '安全自检', entries: [
    report('安全纠察记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.PicketCheck, SelfExamTitle: '安全纠察' }, hasAnyRole(BUILDERS | SUPERVISION)),
    report('安全巡查记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.Patrol, SelfExamTitle: '安全巡查' }, hasAnyRole(BUILDERS)),
    report('安全日检记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.DailySafetyCheck, SelfExamTitle: '安全日检' }, hasAnyRole(BUILDERS)),
    report('安全周检记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.WeeklySafetyCheck, SelfExamTitle: '安全周检' }, hasAnyRole(BUILDERS | SUPERVISION)),
    report('施工单位月检记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.ContractorMonthlyCheck, SelfExamTitle: '施工单位月检' }, hasAnyRole(BUILDERS)),
    report('建设单位月检记录表', 'qv-form-c', () => import('@app/safety/self-exam/self-exam.component'), { type: BatchType.DeveloperMonthlyCheck, SelfExamTitle: '建设单位月检' }, hasAnyRole(OWNERS)),
  ] },
  { title: '危险源巡查', entries: [
    report('固定巡查记录表', 'qv-form-c', () => import('@app/safety/patrol/security-record.component'), { batchType: BatchType.HazardSource, flag: PatrolKind.Fixed }, patrolsHazards),
    report('动态巡查记录表', 'qv-form-c', () => import('@app/safety/patrol/security-record.component'), { batchType: BatchType.HazardSource, flag: PatrolKind.Dynamic }, patrolsHazards),
  ] },
  { title: '评分与评价', entries: [
    report('检查评分汇总表', 'qv-evaluation-c', () => import('@app/safety/scoring/reports/security-monthly-inspection-report.page')),
    report('标准化评价记录表', 'qv-aqpj', () => import('@app/safety/evaluation/reports/safety-evaluation-report.page')),
    report('标准化评价统计表', 'qv-contrast', () => import('@app/safety/evaluation/reports/safety-evaluation-statistical.page')),
  ] },
  { title: '执法文书', entries: [
    report('责令整改通知书', 'qv-zghf', () => import('@app/supervise/report/document-off-report.component'), { type: DocumentType.Rectification }, isCity),
    report('责令停工通知书', 'qv-zghf', () => import('@app/supervise/report/document-off-report.component'), { type: DocumentType.StopWork }, isCity),
  ] },
];
