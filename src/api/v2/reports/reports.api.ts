/*
 * Describes the report requests of an enterprise as a table of short route strings, which `client`
 * turns into the base class that `ReportsApi` extends with an empty body. A request starts from a
 * key of the table, whose string gives the verb, the path under the shared prefix and the names of
 * its inputs. The second half, `answering`, maps some of those keys to the types of their answers,
 * taken from the model files of several areas. These types exist at compile time alone: an answer
 * of another shape isn't noticed when it arrives, and an entry left out there has no answer type
 * stated here.
 */
import { client } from '../../client';
import type { RectifyLogEntry } from '../checks/problem.model';
import type { FileRecord } from '../files/file.model';
import type { PlanSummary } from '../progress/plan.model';
import type { CategoryProgress, HouseInspectionProgress, KeyProcess, MainProgressRecord, MeasureProgress } from '../progress/progress.model';
import type { ScoringDetail, ScoringItem } from '../safety/safety-scoring.model';
import type { SpecialTaskGroup } from '../safety/special-check.model';
import type { Page } from '../system/page.model';
import type { PartyTotalsRow, RegionComparison } from './comparison.model';
import type { ProblemOffDetail, ProblemOffRow, ProblemStatisticsRow } from './problem-report.model';
import type { CheckSummaryRow, ExcellentPractice, MeasurementCompareRow, QualityReportRow, WeakTarget } from './quality-report.model';
import type { PhaseEntry } from './quality-score.model';
import type { EquipmentAcceptance, EquipmentAcceptanceDetail, ReportTargetValue, RoutineExamination, SafetyAcceptanceRecord, SafetyMeasurement, SafetyMeasurementTarget, SixPercentInspection, ThreeLevelInspection } from './safety-report.model';
import type { PersonUsage, RegionUsage, UsageRecord } from './usage-report.model';

/**
 * A route string reads as verb, path, query names after "?", "+ body" where one is sent, and a
 * label after "|". Where "<-" follows, it lists the inputs in an order other than the address has.
 * Query names go to the server as they stand, so their case and spelling belong to the contract:
 * `RegionIds`, `regionIds` and `Regionids` occur in different entries, and a filter made for one
 * report can't be handed to another unchecked. The verbs are GET and POST alone; deletions are a
 * POST to a path ending in "/delete", with the record picked by the query.
 */
export class ReportsApi extends client('ReportsApi', '/api/v2/enterprise/{enterpriseId}/report', {
  coreBatchsReoprt: 'GET /batch/CoreBatchsReoprt?batchType&regionIds&libraryIds&Skip&Limit&fromDate&toDate&creatorUserIds&proId&mySelf | 质量报表',
  checkSummaryLibrarys: 'GET /region/checkSummary/librarys?RegionIds&LibraryIds&FromDate&ToDate&Skip&Limit | 工序验收汇总报表',
  regionBatchResultReport: 'GET /RegionBatchResultReport?ID&Type&Status&Limit&Skip&FromUserIds&FromRegionIds&FromUnitIds&TargetIds&FromUserIdList&FromRegionIdList&FromUnitIdList&FromCreateTime&ToCreateTime&FromRectificationTime&ToRectificationTime&FromCloseTime&ToCloseTime&TargetIdList&ProblemLevel&IsReply | 验收批结果表 报表',
  regionBatchResultReportExcel: 'GET /RegionBatchResultReportExcel?fileName&ID&Type&Status&Limit&Skip&FromUserIds&FromRegionIds&FromUnitIds&TargetIds&FromUserIdList&FromRegionIdList&FromUnitIdList&FromCreateTime&ToCreateTime&FromRectificationTime&ToRectificationTime&FromCloseTime&ToCloseTime&TargetIdList&ProblemLevel&IsReply | 验收批结果表 报表Excel',
  regionBatchResultReportWord: 'GET /RegionBatchResultReportWord?fileName&ID&Type&Status&Limit&Skip&FromUserIds&FromRegionIds&FromUnitIds&TargetIds&FromUserIdList&FromRegionIdList&FromUnitIdList&FromCreateTime&ToCreateTime&FromRectificationTime&ToRectificationTime&FromCloseTime&ToCloseTime&TargetIdList&ProblemLevel&IsReply | 验收批结果表 报表Excel',
  deleteBatch: 'POST /deleteBatch/delete?batchId | 验收记录删除',
  queryLibraryBatchStatistics: 'GET /libraryBatchStatistics?RegionIds&LibraryIds&BatchType&FromDate&ToDate | 工序验收统计表',
  quertReportLibraryBatchStatistics: 'GET /reportLibraryBatchStatistics?BatchType&RegionIds&LibraryIds&FromDate&ToDate | 获取工序验收统计表数据',
  queryEnterBatchStatistics: 'GET /enterBatchStatistics?starDate&endDate&batchType&projectIds&libraryIds&Skip&Limit | 获取工序录入验收批统计报表',
  queryProcedureFirstPassRate: 'GET /procedureFirstPassRate?BatchType&RegionId&LibraryId&FromDate&ToDate | 查询工序首验通过率报表',
  queryProcessProgressStatistics: 'GET /processProgressStatistics?RegionId&LibraryId&RoleType | 获取工序验收进度统计表',
  excellentPractice: 'GET /excellentPractice?BatchType&RegionId&LibraryId&StartDate&EndDate&Skip&Limit | 获取优秀报表做法',
  excellentPracticeReportExcel: 'GET /ExcellentPracticeReportExcel?fileName&BatchType&RegionId&LibraryId | 获取优秀报表做法 报表Excel',
  queryExcellentPracticeDrawing: 'GET /excellentPracticeDrawing?libraryId&categoryId&projectId&batchType | 根据条件获取优秀报表中的图片数据',
  queryPileStatistics: 'GET /pileStatistics?regionId&fromDate&toDate | 查询桩基统计数据',
  queryRealScenePhotoReport: 'GET /realScenePhotoReport?RegionId&FromDate&ToDate | 现场实景照片统计',
  queryEngineerSampling: 'GET /engineerSampling?ProjectIds&FromDate&ToDate&BatchType | 查询禾澜工程师抽验统计接口',
  measurementReport: 'GET /region/measurementReport?Regions&TargetIds&TargetTypes&TargetFormulas&ProfessionIds&MemberIds&EnterpriseIds&RoleType&StartPassPercent&EndPassPercent&StartDate&EndDate&BatchType | 实测汇总报表',
  measurementReportDetails: 'GET /region/measurementReport/details?MemberId&ProjectId&RoleType&Type&DetailType&BatchType&BatchTypeFrom&BatchTypeTo&Skip&Limit | 实测汇总报表详细',
  measurementDrawingDetail: 'GET /region/measurementDrawingDetail?memberId&projectId&regionId&roleType&type | 实测汇总报表原位图详细',
  measurementCompare: 'GET /measurementCompare?fromDate&toDate&BatchType | 质量对比报表',
  querMeasurementCompareV2: 'GET /measurementCompareV2?fromDate&toDate&batchType | 实测实量统计表(V2版本)',
  regionScoreCompareReport: 'GET /RegionScoreCompareReport?ids&dateType&fromDate&toDate&Batchtype | 实测实量对比报表',
  regionScoreCompareReportV2: 'GET /RegionScoreCompareReportV2?ids&dateType&fromDate&toDate&Batchtype&EnterpriseIds&CategoryId&RoleType | 实测实量对比报表(目前V2是岱澜使用)',
  avgStatistics: 'GET /avgStatistics?batchType&regionId&categoryId&libraryId&targetId&dateType&fromDate&toDate&ProjectType&TargetType | 获取指标户均统计数据',
  queryMeasuredStatistics: 'GET /measuredStatistics?BatchType&RegionId&LibraryId&TargetId&DateType&FromDate&ToDate | 查询实测实量户均统计表',
  qualificationRateStatistics: 'GET /qualificationRateStatistics?Regionids&LibraryIds&EnterpriceType&FromDate&ToDate&DataType&BatchType | 合格率变化趋势统计报表',
  queryTargetAnalyseReport: 'GET /targetAnalyseReport?BatchType&RegionIds&TargetIds&FromDate&ToDate | 查询指标分析报表',
  batchWeakSpotTarget: 'GET /batch/weakSpotTarget?BatchType&RegionIds&FromDate&ToDate&Skip&Limit | 弱项指标报表',
  batchWeakSpotTargetReportExcel: 'GET /BatchWeakSpotTargetReportExcel?fileName&BatchType&RegionIds&StartDate&EndDate | 弱项指标报表 报表Excel',
  batchGeomeryPointCount: 'GET /batch/geomeryPointCount?BatchType&RegionType&RegionIds&LibraryIds&CountType | 验收点统计报表',
  batchReportExcel: 'GET /BatchReportExcel?fileName&BatchType&RegionIds&LibraryIds&FromDate&ToDate&CreatorUserIds&PartyName | 实测实量记录Excel导出',
  rectifyRecord: 'GET /RectifyRecord?geomeryPointId&resultId | 获取实测实量操作日志记录',
  mainProgress: 'GET /region/progress/main?batchId&enterpriseSign | 主体进度（该接口为老接口，新开发不要使用改接口）',
  mainProgressEx: 'GET /region/progress/mainEx?objectType&objectId&haveIProgressSign&needAllCompeleted&regionType&batchType&compeletedBy | 主体进度',
  majorProgress: 'GET /region/progress/major?objectType&objectId&haveIProgressSign&needAllCompeleted&regionType&batchType&compeletedBy | 关键工序进度',
  batchProgress: 'GET /batch/progress?RegionId&ReportType&RegionType&BatchType&CategoryIds&LibraryIds&HaveImageProgress&IsAllCompeleted&CompeletedBy | 验收批检查进度报表',
  measureProgressCount: 'GET /region/progress/measureCount?RegionId&RegionType&BatchType&LibraryIds&IsWithPublic | 实测实量进度(完成情况)统计报表',
  measureProgressDetail: 'GET /region/progress/measureDetail?RegionId&RegionType&BatchType&LibraryIds&IsWithPublic | 实测实量进度详情报表',
  panelProjectSummary: 'GET /panel/projectSummary?CountDate | 项目汇总信息（v3中集成到统一规范中）',
  panelProjectPlanSummary: 'GET /panel/projectPlanSummary?CountDate&Version&PartnerIds | 项目计划汇总信息',
  panelProjectPlanSummaryV3: 'GET /panel/projectPlanSummary/v3?CountDate&PartnerIds | 项目计划汇总信息(v3)',
  panelPeriodPlanSummary: 'GET /panel/periodPlanSummary?ProjectId&Version | 分期计划汇总信息',
  panelPeriodPlanSummaryV3: 'GET /panel/periodPlanSummary/v3?ProjectId&Version | 分期计划汇总信息(v3)',
  panelBuildingPlanSummary: 'GET /panel/buildingPlanSummary?PeriodId&Version | 楼栋计划汇总信息',
  panelBuildingPlanSummaryV3: 'GET /panel/buildingPlanSummary/v3?PeriodId&Version | 楼栋计划汇总信息（v3）',
  panelBatchPlanStateSummary: 'GET /panel/batchPlanStateSummary | 批次计划状态汇总信息',
  queryPanelProjectDetails: 'GET /panel/panelProjectDetails?regionId | 查询项目下的分期详细信息',
  panelUnifySummary: 'GET /panel/unifySummary?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx&Len&PartnerIds&Version | 综合统一汇总报表',
  panelUnifySummaryV3: 'GET /panel/unifySummary/v3?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx&Len&PartnerIds&Version | 综合统一汇总报表(v3)',
  panelUnifySummaryDetail: 'GET /panel/unifySummaryDetail?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx&DetailType&Version&PartnerIds | 综合统一汇总报表详情（穿透）',
  panelUnifySummaryDetailV3: 'GET /panel/unifySummaryDetail/v3?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx&DetailType&PartnerIds | 综合统一汇总报表详情（穿透）(v3)',
  panelExternalSummary: 'GET /panel/externalSummary?CountBeginDate&CountEndDate&SourceType | 外部统计数据',
  queryStandardPlanExamine: 'GET /standardPlanExamine?Part&FromDate&ToDate | 计划标准考核报表',
  delayPlanExplainPost: 'POST /panel/delayPlanExplain + body | 分期滞后原因说明',
  delayPlanExplainPostV3: 'POST /panel/delayPlanExplain/v3 + body | 分期滞后原因说明（v3）',
  delayPlanExplainCancel: 'POST /panel/delayPlanExplain/{peroId}/cancel/put | 撤销分期滞后原因说明',
  delayPlanExplainCancelV3: 'POST /panel/delayPlanExplain/{peroId}/cancel/v3/put | 撤销分期滞后原因说明(v3)',
  batchProblemOff: 'GET /batch/problemOff?BatchType&RegionIds&LibraryIds&FromDate&ToDate&proId&Skip&Limit | 问题关闭报表',
  batchProblemOffDetail: 'GET /batch/problemOffDetail?BatchType&AccountabilityUnitId&RegionIds&LibraryIds&Type&ContractCode&Skip&Limit | 问题关闭明细报表',
  problemOffReportExcel: 'GET /ProblemOffReportExcel?fileName&BatchType&RegionIds&LibraryIds&StartDate&EndDate | 问题关闭报表 报表Excel',
  problemOffStatistics: 'GET /ProblemOffStatistics?BatchType&Regionids&Libraryids&BeginTime&EndTime&Skip&Limit | 问题关闭统计表',
  problemOffStatisticsV2: 'GET /ProblemOffStatisticsV2?BatchType&Regionids&Libraryids&BeginTime&EndTime&Skip&Limit | 问题关闭统计表',
  problemOffStatisticsDetail: 'GET /ProblemOffStatisticsDetail?BatchType&ProjectId&ContractCode&AccountabilityUnitId&Regionids&LibraryIds&Type&BeginDate&EndDate&Skip&Limit | 问题关闭统计表详细',
  queryProblemOffList: 'GET /QueryProblemOffList?BatchType&CategoryId&BeginDate&EndDate&LiabilityId&TabilityUnitId&Regionids&ProblemStatus&Skip&Limit | 问题关闭列表',
  queryProblemRectifyRecordStatist: 'GET /problemRectifyRecordStatist?RegionId&UnitId&BatchType&FromDate&ToDate | 查询问题关闭整改次数统计数据',
  queryProblemStatistics: 'GET /examinationProblemStatistics?BatchType&RegionIds&FromDate&ToDate | 查询日常巡检统计表数据',
  yfBuildingBySection: 'GET /region/progress/YfMosaicRegionReport/Section/{sectionId} | 验房进度、根据批次查询当前分期下楼栋对应信息',
  yfMosaicRegionReport: 'GET /YfMosaicRegionReport/{id}/type/{type} <- {id} {type} {enterpriseId} | 验房实时报告马赛克',
  yfMosaicRegionReportBuilding: 'GET /YfMosaicRegionReport/building/{buildingId}/type/{type} <- {buildingId} {type} {enterpriseId} | 验房实时报告马赛克(楼栋)',
  yfPlanWholeReport: 'GET /YfPlanWholeReport/{id}/type/{type} <- {id} {type} {enterpriseId} | 验房 整体验收报告',
  putRegionBatchResult: 'POST /inspectionPlan/put + body | 修改验房计划业务数据',
  queryEngineeringUserToreport: 'GET /query-engineering-user-toreport?projectId&userId&reportType | 工程自定义报表（用户自选内容查询）',
  recordEngineeringReportTouser: 'POST /record-engineering-report-touser + body | 工程自定义报表（用户自选内容保存）',
  queryRegionBatchRecordReport: 'GET /regionBatchRecordReport?BatchType&RegionIds&CheckUserIds&FromDate&ToDate&Skip&Limit | 查询安全巡检',
  queryRegionBatchRecordReportDetail: 'GET /regionBatchRecordReportDetail?batchType&regionId&checkUserIds&creationDate | 查询安全巡检',
  queryRegionBatchStatisticReport: 'GET /regionBatchStatisticReport?batchType&regionId&fromDate&toDate | 查询安全巡检',
  regionBatchRecordDelete: 'POST /regionBatchRecordDelete/delete?BatchType&RegionId&CreationTime | 删除安全巡检',
  exportRegionBatchRecordReportDetailWord: 'GET /regionBatchRecordReportDetail/word?BatchType&RegionId&RegionName&CreatorUserId&CreatorUserName&CreationTime&RectifyFlag&RectifyNum&CloseNum&ProblemNum | 导出安全巡检',
  queryThreeLevelInspectionReport: 'GET /threeLevelInspectionReport?BatchId&BatchType&Options&PassStatus&RegionIds&LibraryCategoryIds&CheckedUsers&FromDate&ToDate&MySelf&DataRole&Skip&Limit | 三级巡检记录报表',
  exportThreeLevelInspectionReport: 'GET /ExportThreeLevelInspectionReport?fileType&exportName&BatchId&BatchType&Options&PassStatus&RegionIds&LibraryCategoryIds&CheckedUsers&FromDate&ToDate&MySelf&DataRole&Skip&Limit | 三级巡检记录报表导出文件',
  previewThreeLevelInspectionReport: 'POST /PreviewThreeLevelInspectionReport?fileType&exportName&input | 预览三级巡检记录报表导出文件',
  querySpecialExaminationReport: 'GET /querySpecialExaminationReport?BatchId&BatchType&Options&PassStatus&RegionIds&LibraryCategoryIds&CheckedUsers&FromDate&ToDate&MySelf&Skip&Limit | 专项检查记录报表',
  exprotSpecialExaminationWord: 'GET /exprotSpecialExaminationWord?batchId&fileType | 导出专项检查报表(Word',
  querySixItemInspectionReport: 'GET /querySixItemInspectionReport?BatchId&BatchType&Options&PassStatus&RegionIds&LibraryCategoryIds&CheckedUsers&FromDate&ToDate&MySelf&Skip&Limit | 6个100%检查记录报表',
  queryRoutineExamination: 'GET /routineExamination?RegionId&CategoryId&CreatorUserId&RoleType&TimeSt&TimeEd&Skip&Limit&BatchType&Uid&EnterpriseId&Target&Privilege | 日常巡检查询',
  queryExaminationManageRecord: 'GET /examinationManageRecord?BatchType&RegionId&CheckUserIds&RectifyFlag&FromDate&ToDate&RoleType&Skip&Limit | 查询日常巡检管理表数据',
  qualityRisk: 'GET /qualityRisk?CategoryId&RegionId&DateType&FromDate&ToDate&Fields&proId | 获取日常巡检管理数据',
  qualityRiskWord: 'GET /qualityRiskWord?CategoryId&RegionId&DateType&FromDate&ToDate&Fields&Bill&Type | 导出日常巡检管理记录',
  queryExaminationRecord: 'POST /examinationRecord + body | 查询日常巡检记录表数据',
  examinationRecordWord: 'POST /examinationRecordWord?Bill&titleName + body <- {enterpriseId} body Bill titleName | 日常巡检记录表导出Word',
  queryProblemDescribeRecord: 'GET /problemDescribeRecord?BatchType&RegionIds&LibraryIds&UserIds&UnintIds&RectifyStatus&FromDate&ToDate&Id&Skip&Limit | 查询巡检记录表数据',
  problemDescribeRecordWord: 'GET /problemDescribeRecordWord?BatchType&RegionIds&LibraryIds&UserIds&UnintIds&RectifyStatus&FromDate&ToDate&Id&Skip&Limit | 导出巡检记录Word',
  querySafeCheckSum: 'GET /safeCheckSum?BatchType&RegionIds&Status&MissionTime&Skip&Limit&MissionTimeBegin&MissionTimeEnd | 查询安全检查评分汇总表数据',
  buildingSafetySummaryExportWord: 'GET /buildingSafetySummaryExportWord?BatchType&RegionIds&Status&MissionTime&Skip&Limit&MissionTimeBegin&MissionTimeEnd&TaskId&BatchType&Status&fileType | 导出建筑施工安全检查评分汇总Word表',
  querySafeCheckSumCategoryDetail: 'GET /safeCheckSumCategoryDetail?TaskId&BatchType&Status | 查询安全检查评分汇总表分部得分明细数据',
  querySafeCheckSumCategoryDetailV2: 'GET /safeCheckSumCategoryDetailV2?TaskId&BatchType&Status | 安全检查评分汇总表分部得分明细',
  querySafeCheckSumLibraryDetail: 'GET /safeCheckSumLibraryDetail?TaskId&BatchType&Status&CategoryId&Type&FileType | 安全检查评分汇总表分项得分明细数据',
  querySafeCheckSumLibraryDetailV2: 'GET /safeCheckSumLibraryDetailV2?TaskId&BatchType&Status&CategoryId&Type&FileType | 安全检查评分汇总表分项得分明细数据',
  querySafeCheckSumLibraryDetailWord: 'GET /safeCheckSumLibraryDetail/word?TaskId&BatchType&Status&CategoryId&Type&FileType | 安全检查评分汇总表分项得分明细数据(WORD)',
  safeCheckSumLibraryDetailV2Word: 'GET /safeCheckSumLibraryDetailV2Word/word?TaskId&BatchType&Status&CategoryId&Type&FileType | 安全检查评分汇总表分项得分明细数据(WORD)',
  querySafeHiddenRectification: 'GET /safeHiddenRectification?regionId&fromDate&toDate&teamId&unitId&week | 查询项目部安全检查及隐患整改记录表',
  querySafeHiddenRectificationReport: 'GET /safeHiddenRectificationReport?fromDate&toDate&regionId&teamId&unitId | 查询项目部安全检查及隐患整改主数据表',
  exportSafeHiddenRectification: 'GET /exportSafeHiddenRectification?regionId&fromDate&toDate&teamId&unitId&regionName&groupId&fileType&week | 导出项目部安全检查及隐患整改记录表',
  troubleRepairExportPdf: 'POST + body | 导出隐患整改通知单的PDF',
  querySafeProblemAndCloseRate: 'GET /safeProblemAndCloseRate?BatchType&Flags&RegionId&FromDate&ToDate | 查询安全问题及关闭率统计数据',
  querySafeProductionSituationReportAsync: 'GET /safeProductionSituationReportAsync?KeyWord&RegionStatus&FromDate&ToDate&Skip&Limit | 安全生产形势分析统计表',
  querySafetyInspectionHazardStatistics: 'GET /safetyInspectionHazardStatistics?RegionId&Flags&FromDate&ToDate | 查询安全巡查危险源统计数据',
  queryAcceptRecordReport: 'GET /acceptRecordReport?BatchType&RegionIds&CheckUserIds&RectifyFlag&FromDate&ToDate&Skip&Limit | 查询安全验收记录',
  queryAcceptRecordReportDetail: 'GET /acceptRecordReportDetail?BatchType&RegionId&Lib_CategoryId&CheckUserId&CreationDate | 查询安全验收记录详情数据',
  acceptRecordDelete: 'POST /acceptRecordDelete/delete?batchType&regionId&lib_CategoryId&checkUserId&creationDate | 删除安全验收记录表数据',
  querySafeAcceptanceStatistics: 'GET /safeAcceptanceStatistics?RegionIds&CategoryIds&BatchType&FromDate&ToDate | 查询安全验收统计表数据',
  safetyAcceptance: 'GET /safetyAcceptance?batchType&regionId&categoryId | 获取安全验收报表',
  queryEquipmentAcceptance: 'GET /equipmentAcceptance?RegionId&UnitId&FromDate&ToDate&Fields&ProId&Result&LibraryId&LibraryName&Skip&Limit | 查询设施设备验收记录表',
  queryEquipmentAcceptanceDetails: 'GET /equipmentAcceptanceDetails?matterId&fields | 获取设施设备验收记录详情数据',
  deleteEquipmentAcceptance: 'POST /equipmentAcceptanceDelete/delete?matterId&batchType | 删除安全验收记录表数据',
  facilityEquipmentWord: 'GET /facilityEquipmentWord?matterId&fields&projectName&regionName | 导出设施设备Word接口',
  regionSafetyReport: 'GET /RegionSafetyReport?batchType&regionId&targetId&tags&FromDate&ToDate&Skip&Limit | 安全实测报表',
  safetyReportExcel: 'GET /SafetyReportExcel?fileName&batchType&regionId&targetId&tags&StartDate&EndDate | 安全实测报表报表Excel',
  safetyReportTargetDetailReport: 'GET /SafetyReportTargetDetailReport?batchId&matterId&regionId | 安全实测报表指标明细',
  safetyReportTargetValus: 'GET /SafetyReportTargetValus?batchId&matterId&regionId&libraryId&targetId | 安全实测报表指标值',
  safetyReportTargetValusExportImage: 'GET /SafetyReportTargetValus/exportImage?batchId&matterId&regionId&libraryId&targetId | 安全实测报表指标值(导出打印图片)',
  assesmentScoreExcel: 'POST /assesmentScoreExcel + body | 季度评估Excel导出',
  assessmentMonthRanking: 'GET /AssessmentMonthRanking?type&fromDate&toDate&assessSubject | 获取评估月度排名',
  assessmentYearQuarterRanking: 'GET /AssessmentYearQuarterRanking?type&dateType&dateValue&assessSubject | 获取评估年度或季度排名',
  monthAssessmentReport: 'GET /region/monthAssessmentReport?From&To&Skip&Limit | 月度评估报表',
  monthAssessmentDetailReport: 'GET /region/monthAssessmentDetailReport?CheckType&BatchType&UnitId&ProjectId&From&To&Skip&Limit | 月度评估报表详情（工序验收记录清单）',
  monthAssessmentScoreRank: 'GET /monthAssessmentScoreRank?fromDate&toDate | 得分排名表',
  monthAssessmentScoreRankDetail: 'GET /monthAssessmentScoreRank/detail?projectId&unitId | 得分排名表详细',
  queryMonthApplicationReport: 'GET /monthApplicationReport?RegionIds&DataType&FromDate&ToDate | 查询月度应用情况简报数据',
  querySoftOptionStatistics: 'GET /softOptionStatistics?Regionids&FromDate&ToDate | 获取软件操作人次统计数据',
  querySoftOptionStatisticsByPerson: 'GET /softOptionStatisticsByPerson?Regionids&FromDate&ToDate&roleType | 获取软件操作人员统计',
  querySoftOptionStatisticsByPersonDetail: 'GET /softOptionStatisticsByPersonDetail?Regionids&FromDate&ToDate&creatorUserId | 获取软件操作人员详情统计',
  querySoftUseStatistics: 'GET /softUseStatistics?Regionids&DataType&FromDate&ToDate&FromOnLineDate&ToOnLineDate | 软件操作统计表',
  querySoftwareUseStatistics: 'GET /softwareUseStatistics?Regionids&DataType&FromDate&ToDate | 获取软件操作人统计数据',
  querySoftwareUsage: 'GET /softwareUsage?fromDate&toDate&type&regionStatus&projectStatus | 查询运营统计表',
  queryPartnerAdmin: 'GET /partnerAdmin?regionId | 获取合作单位和单位管理员',
}).answering<{
  /**
   * A plain array, as the request takes no `Skip` or `Limit`. The levels below it, periods and
   * buildings, are separate requests that take a `ProjectId` and a `PeriodId`.
   */
  panelProjectPlanSummary: PlanSummary[];
  /**
   * `items` is one slice of the result, so its length can't stand in for `totalRecords`. `Skip`
   * counts rows, not pages: with a `Limit` of 20, the third page needs `Skip` 40.
   */
  coreBatchsReoprt: { items: QualityReportRow[]; totalRecords: number };
  checkSummaryLibrarys: Page<CheckSummaryRow>;
  /**
   * Filtered by `StartDate` and `EndDate`, where the reports above use a from and a to date. The
   * Excel export of the same report takes no dates, so a range chosen for the list can't be passed
   * on to it.
   */
  excellentPractice: Page<ExcellentPractice>;
  /**
   * The one answer here that may be null, so test it before going through the entries; null and an
   * empty array both leave nothing to list. The v3 request takes the same filters except
   * `Version`.
   */
  panelUnifySummaryDetail: PhaseEntry[] | null;
  measurementCompare: MeasurementCompareRow[];
  /**
   * Its rows have another type than those of `measurementCompare`, so the two can't be swapped
   * behind the same table. The last filter differs as well: `batchType` here, `BatchType` there.
   */
  querMeasurementCompareV2: PartyTotalsRow[];
  /**
   * One object for the whole comparison, not a row for each of the `ids`. The V2 request also
   * accepts `EnterpriseIds`, `CategoryId` and `RoleType`.
   */
  regionScoreCompareReport: RegionComparison;
  /**
   * Takes `Skip` and `Limit` but declares no total, so the end shows only in a short slice: with a
   * `Limit` of 20, 13 items are the last ones, while 20 leave it open whether more follow. Its
   * Excel export names the range `StartDate` and `EndDate` instead of `FromDate` and `ToDate`.
   */
  batchWeakSpotTarget: { items: WeakTarget[] };
  /**
   * The log belongs to one result at one point, so the request names both, `geomeryPointId` and
   * `resultId`.
   */
  rectifyRecord: RectifyLogEntry[];
  /**
   * Shares its record type with `mainProgressEx`, so code that reads the records works for both.
   * The filters don't carry over: this one goes by `batchId` and `enterpriseSign`, the other by an
   * object's type and id.
   */
  mainProgress: MainProgressRecord[];
  mainProgressEx: MainProgressRecord[];
  /**
   * Takes the same seven query names as `mainProgressEx`, so one set of filters serves both, but
   * the answers have different types and need reading apart.
   */
  majorProgress: KeyProcess[];
  /**
   * The flags resemble those of the two requests above under other names: `HaveImageProgress` and
   * `IsAllCompeleted` here, `haveIProgressSign` and `needAllCompeleted` there.
   */
  batchProgress: CategoryProgress[];
  /**
   * Has the same filters as `measureProgressCount`, so the counts and the details can be asked for
   * with one set of values and then describe the same selection.
   */
  measureProgressDetail: MeasureProgress[];
  /**
   * The inputs are listed as building, type, enterprise, while the address has the enterprise
   * first. Building 7, type 2 and enterprise 5 make
   * "/api/v2/enterprise/5/report/YfMosaicRegionReport/building/7/type/2". Swapped ids would still
   * form a well-formed address, so the order matters.
   */
  yfMosaicRegionReportBuilding: HouseInspectionProgress[];
  /**
   * The range is `FromDate` and `ToDate` here, but `StartDate` and `EndDate` in
   * `problemOffReportExcel`; the values have to be renamed for an export of the same range.
   */
  batchProblemOff: Page<ProblemOffRow>;
  /**
   * Narrowed by `AccountabilityUnitId` and `ContractCode`, without a date range, so its rows
   * aren't bound to the dates chosen in `batchProblemOff`.
   */
  batchProblemOffDetail: Page<ProblemOffDetail>;
  /**
   * Has no total beside its items, though it is asked for in slices. The range is `BeginTime` and
   * `EndTime`, and `problemOffStatisticsV2` takes the same query.
   */
  problemOffStatistics: { items: ProblemStatisticsRow[] };
  /**
   * Rows of the same type as in `batchProblemOffDetail`, so one view can show both. This one does
   * take a range, under the names `BeginDate` and `EndDate`, which differ from those of the
   * statistics it details.
   */
  problemOffStatisticsDetail: Page<ProblemOffDetail>;
  /**
   * `passStatus` follows `InspectionResult` and `options` follows `ClosingState`. As a filter,
   * open and closed together are 1 + 2 = 3. `matterLibrary` may be missing from a row, so its
   * items need a fallback; in those items the closing state is in `enterpriseType`, not in
   * `options`.
   */
  queryThreeLevelInspectionReport: Page<ThreeLevelInspection>;
  /**
   * `passStatus` follows `SixPercentResult` here: 2 means failed, while in a three-level
   * inspection 2 means no problem was found. Code shared by the two reports must not read the
   * number alone. `options` has the same meaning in both.
   */
  querySixItemInspectionReport: Page<SixPercentInspection>;
  /**
   * A row stands for one target of a batch in a region, not for a whole inspection, so `batchId`
   * alone is no unique key for the list. The range is named `TimeSt` and `TimeEd`.
   */
  queryRoutineExamination: Page<RoutineExamination>;
  /**
   * The start of three levels: this summary, then the categories of a task by `TaskId`, then the
   * items by `TaskId` and `CategoryId`. `BatchType` and `Status` are filters on every level and
   * should keep their values on the way down, or the levels describe different selections.
   */
  querySafeCheckSum: Page<SpecialTaskGroup>;
  /**
   * A single object for one task, unlike the page above it and the plain array below it.
   */
  querySafeCheckSumCategoryDetail: ScoringDetail;
  /**
   * Takes the query of the category detail plus `CategoryId`, `Type` and `FileType`. There is no
   * paging, so the answer isn't cut into slices.
   */
  querySafeCheckSumLibraryDetail: ScoringItem[];
  /**
   * Has the same query as `querySafeCheckSumLibraryDetail`, so the filters of the list on screen
   * give the matching document. The answer is typed as a file record, as for the two exports
   * below, not as binary content.
   */
  querySafeCheckSumLibraryDetailWord: FileRecord;
  buildingSafetySummaryExportWord: FileRecord;
  /**
   * Its route has a verb and a body but no path of its own, so what to export is told by the body
   * alone.
   */
  troubleRepairExportPdf: FileRecord;
  /**
   * Look a record up by `regionid`, all in lower case, together with `categoryId`, and allow for
   * finding none. The states are negative: accepted is -8 and overdue is -1, so a truth test
   * passes for all four and a larger number doesn't mean further on. Compare with
   * `AcceptanceStatus` instead.
   */
  safetyAcceptance: SafetyAcceptanceRecord[];
  /**
   * Each row already brings its targets in `details`. A target's `result` is null or missing while
   * it is unchecked, so testing for "not 1" would count unchecked targets as failed.
   */
  queryEquipmentAcceptance: Page<EquipmentAcceptance>;
  /**
   * An array although one `matterId` is asked for, so take the entry out and allow for an empty
   * answer. `remark` is JSON text that may be null or missing; check it before parsing. The
   * measured `values` form a list of their own, to be matched with `details` by `targetId`, not by
   * position.
   */
  queryEquipmentAcceptanceDetails: EquipmentAcceptanceDetail[];
  /**
   * `rate` is a fraction, so 0.85 is shown as 85 %. It may be missing, which isn't the same as 0,
   * where nothing passed. The Excel export renames the range to `StartDate` and `EndDate`.
   */
  regionSafetyReport: Page<SafetyMeasurement>;
  /**
   * Asked for with the `batchId`, `matterId` and `regionId` that a row of `regionSafetyReport`
   * carries; all three are needed to name the same measurement.
   */
  safetyReportTargetDetailReport: SafetyMeasurementTarget[];
  /**
   * Goes one step deeper by adding the `libraryId` and `targetId` of a target from the request
   * above. `values` is one string, so "3,5,4" has to be split and each part converted before any
   * arithmetic. `lat` and `lng` may be text too, and adding two texts would join them. A result
   * without a `geomeryPointId` can't be tied to a point.
   */
  safetyReportTargetValus: ReportTargetValue[];
  /**
   * Counts per region, split by party. The filter is `Regionids` with a small "i" in this request
   * and in the two that break it down.
   */
  querySoftOptionStatistics: RegionUsage[];
  /**
   * Adds `roleType` to the filters above, to list the people of one party. A row has both `id` and
   * `creatorUserId`; the detail request below filters by the latter.
   */
  querySoftOptionStatisticsByPerson: PersonUsage[];
  /**
   * One person's records, picked by `creatorUserId`. Without `Skip` and `Limit`, the regions and
   * the date range are what keeps the answer short.
   */
  querySoftOptionStatisticsByPersonDetail: UsageRecord[];
}>() {}
