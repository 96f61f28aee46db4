import { client } from '../../client';
import type { FileRecord } from '../files/file.model';
import type { ImportantInstruction } from '../messages/instruction.model';
import type { Region } from '../organisation/region.model';
import type { Page } from '../system/page.model';
import type { EvaluationDetail, EvaluationOptionRecord, EvaluationProblem, EvaluationScore, EvaluationStatistics, EvaluationTaskRecord } from './safety-evaluation.model';
import type { MorningMeetingRecord, PatrolProblemCounts, PatrolRecord, PicketTeam, SafetyDevice, SafetyDeviceHistory } from './safety-patrol.model';
import type { SpecialCheckDetail, SpecialCheckGroup, SpecialCheckRecord, SpecialExaminationReport, SpecialTaskGroup } from './special-check.model';

export class SafeApi extends client('SafeApi', '/api/v2/enterprise/{enterpriseId}/safe', {
  post: 'POST /devices + body | 创建设备信息',
  getDevices: 'GET /devices?regionId&fields | 获取安全设备列表',
  getDeviceHistories: 'GET /devices/histories?regionId | 获取安全设备历史列表',
  _delete: 'POST /devices/{id}/delete | 删除企业信息',
  getInspection: 'GET /devices/inspection?fromDate&toDate&regionIds | 获取安全巡查问题统计数',
  queryInspectionRecords: 'GET /devices/inspectionRecords?batchType&regionId&fields&skip&limit&flags&fromDate&toDate&proId | 获取安全巡查记录数据',
  queryKeepTheRecord: 'GET /devices/keepTheRecord?batchType&regionId&skip&limit | 获取随手拍记录数据',
  constructionSamplePost: 'POST /devices/ConstructionSample + body | 创建安全施工样板',
  delConstruction: 'POST /devices/{id}/construction/delete | 删除安全施工样板数据',
  queryConstructionSample: 'GET /devices/SafeConstructionSample?regionId&start&end&Limit&Skip | 分页获取安全施工数据',
  querySafeConstructionTotal: 'GET /devices/SafeConstructionTotal?Start&End&RegionIds | 获取安全施工统计数据',
  hazardSourceDetail: 'GET /reports/hazardSourceDetail?regionIds&dateType&fromDate&toDate | 隐患源检查清单',
  hazardSourceRecored: 'GET /reports/hazardSourceRecord?deviceCode&dateType | 隐患源检查记录',
  inspectionReport: 'GET /reports/inspectionReport?regionIds&batchtype&dateType&fromDate&toDate | 巡检报表',
  meetingPost: 'POST /morningMeeting + body | 新增安全晨会记录',
  meetingQuery: 'GET /morningMeeting?regionId&unitId&teamId&fromData&toData&Skip&Limit | 查询晨会记录',
  meetingGet: 'GET /morningMeeting/{id} | 根据Id获取单条晨会记录',
  meetingDel: 'POST /morningMeeting/{id}/delete | 删除安全晨会记录',
  meetingExport: 'GET /morningMeeting/meetingExport?Id&fileType | 导出安全晨会文件',
  queryMorningMeetingSquareTower: 'GET /morningMeeting/morningMeetingSquareTower?RegionId&FromDate&ToDate | 获取安全晨会方塔数据',
  postSpecialTask: 'POST /SpecialTask + body | 添加专项检查任务',
  getSpecialTask: 'GET /SpecialTask/{id} | 获取专项检查任务',
  getSpecialTask_1: 'GET /SpecialTask/info | 获取SpecialTasks',
  putSpecialTask: 'POST /SpecialTask/{id}/put + body | 更新专项检查任务',
  deleteSpecialTask: 'POST /SpecialTask/{id}/delete | 删除专项检查任务',
  querySpecialTask: 'GET /SpecialTask/querySpecialTask?State&SearchKey&ProjectId&IsRole&ProjectFilter&skip&limit | 查询专项检查',
  querySpecialTaskApp: 'GET /SpecialTask/QuerySpecialTaskApp | app查询专项检查任务列表',
  professionalCheckTaskQuery: 'GET /SpecialTask/ProfessionalCheckTaskQuery?BatchId&BatchType&TaskId&CheckState&ReadState&TeamId&TeamSourceId&ProjectType | 专项检查任务查询',
  queryProject: 'GET /SpecialTask/queryProject?Status&DataType&ProjectType&TeamId&SearchKey&TaskId | 获取工程信息根据条件',
  queryProjectType: 'GET /SpecialTask/queryProjectType | 获取工程类型',
  querySpecialTaskIsCheck: 'GET /SpecialTask/QuerySpecialTaskIsCheck?taskName&regionId | 专项检查工程完成情况',
  queryPicketCheckIsCheck: 'GET /SpecialTask/QueryPicketCheckIsCheck?taskName&regionId | 专项检查工程完成情况',
  queryTaskIDInsertBasicItem: 'GET /SpecialTask/QueryTaskIDInsertBasicItem?taskId&type | 根据任务ID插入专业检查基础项',
  setSpecialTaskState: 'POST /SpecialTask/setSpecialTaskState/put?taskId&state | 设置专项检查状态操作',
  setProjectReadState: 'POST /SpecialTask/setProjectReadState/put?taskId&projectId&state | 设置工程状态已读未读',
  setSpecialTaskShipState: 'POST /SpecialTask/SetSpecialTaskShipState + body | 专项检查退回操作',
  sendSpecialTaskMessage: 'GET /SpecialTask/sendSpecialTaskMessage?taskId | 消息发送',
  sendSpecialTaskMessage_2: 'POST /SpecialTask/sendSpecialTaskMessage/put?taskId | 消息发送',
  professionalCheckReport: 'GET /SpecialTask/ProfessionalCheckReport?BatchId&BatchType&FromDate&ToDate&ColseState&ResultState&RegionId&TaskId&MySelef&GroupSourceId&Skip&Limit&State&Expro&TaskName&EnterpriseId&RegionStatus&ShipState | 专项检查记录报表',
  professionalReport: 'GET /SpecialTask/ProfessionalReport?BatchId&BatchType&FromDate&ToDate&ColseState&ResultState&RegionId&TaskId&MySelef&GroupSourceId&Skip&Limit&State&Expro&TaskName&EnterpriseId&RegionStatus&ShipState | 专项检查统计报表',
  professionalCheckReportDetail: 'GET /SpecialTask/ProfessionalCheckReportDetail?batchId&bid&regionId | 专项检查记录详情',
  exportProfessionalCheckReportDetail: 'GET /SpecialTask/ExportProfessionalCheckReportDetail?BatchId&Bid&RegionId&fileType | 导出专项检查记录详情',
  exportProfessionalCheckReportDetailBrinmoor: 'GET /SpecialTask/ExportProfessionalCheckReportDetailBrinmoor?Bid&engineeringSourceId&fileType | 导出专项检查记录详情附件(给岚禾院用)',
  previewExportProfessionalCheckReport: 'POST /SpecialTask/PreviewExportProfessionalCheckReport?RegionId&fileType + body <- {enterpriseId} RegionId body fileType | 预览',
  postSpecialTaskTorvale: 'POST /SpecialTask/torvale + body | 同步雁岚',
  pushDataToTorvale: 'POST /SpecialTask/pushDataToTorvale?id&pushStatus | 推送数据到雁岚',
  pushDataShipToTorvale: 'POST /SpecialTask/pushDataShipToTorvale?id&pushStatus | 推送关系数据到雁岚',
  postSpecialTaskGroups: 'POST /devices/specialTaskGroups + body | 创建专项检查',
  querySpecialTaskGroups: 'GET /devices/specialTaskGroups?batchType&planId&status&containChild | 获取专项检查',
  patchSpecialTaskGroups: 'POST /devices/specialTaskGroups/{id}/patch + body | 修改专项检查',
  deleteSpecialTaskGroups: 'POST /devices/specialTaskGroups/{id}/delete | 根据Id删除专项检查',
  specialExaminationReport: 'GET /devices/SpecialExaminationReport?batchType&id | 专项检查报表',
  specialExaminationExportWord: 'GET /reports/specialExaminationExportWord?batchType&id&fileType | 导出专项检查记录表Word',
  postSafetyEvaluation: 'POST /safetyEvaluation + body | 新增',
  querySafetyEvaluation: 'GET /safetyEvaluation?BatchType&TaskId&Status&CheckTimeFrom&CheckTimeTo&MinScore&MaxScore&SuperviseQuarterId&EvaluationQuarter&IsRanking&EngineeringId&TaskName&Skip&Limit | 获取安全评价记录数据',
  deleteSafetyEvaluation: 'POST /safetyEvaluation/{id} | 删除安全评价任务',
  patchSafetyEvaluation: 'POST /safetyEvaluation/{id}/patch + body | 上传安全评价任务详情',
  querySafetyEvaluationScore: 'GET /safetyEvaluation/{id}/safetyEvaluationScore?categoryId&isHistory | 获取历史任务详情数据',
  queryProblemResult: 'GET /safetyEvaluation/{bid}/problemResult | 查询问题清单',
  areaPushSafetyEvaluation: 'POST /safetyEvaluation/AreaPushSafetyEvaluation + body | 接收区推送标椎化评价到市局',
  getEngineeringSafetyCount: 'GET /safetyEvaluation/EngineeringSafetyCount?engineeringId&evaluationQuarter | 获取工程安全评价次数',
  problemUploadSafetyEvaluation: 'POST /safetyEvaluation/problemUploadSafetyEvaluation/put + body | 处理问题关闭数据',
  querySafetyEvaluationApp: 'GET /safetyEvaluation/safetyEvaluationApp?BatchType&Status&Skip&Limit | 获取安全评价任务',
  querySafetyEvaluationRecordDetail: 'GET /safetyEvaluation/safetyEvaluationRecordDetail?taskId&batchType | 获取安全任务记录详情数据',
  querySafetyEvaluationStatistics: 'GET /safetyEvaluation/safetyEvaluationStatistics?batchType&yearQuarteDate | 获取安全评价统计报表数据',
  queryScoreConfig: 'GET /safetyEvaluation/scoreConfig | 获取得分配置',
  getPicketCheck: 'GET /PicketCheck/{id} | 根据队伍id和企业id去获取纠察巡查信息',
  putPicketCheck: 'POST /PicketCheck/{id}/put + body | 修改纠察巡查信息',
  deletePicketCheck: 'POST /PicketCheck/{idList}/delete | 删除纠察巡查队伍信息',
  getPicketCheckByUser: 'GET /PicketCheck/GetPicketCheckByUser?userId&teamType | 根据用户ID获取纠察巡查信息',
  getPicketCheckTeamMemberByUnit: 'GET /PicketCheck/GetPicketCheckTeamMemberByUnit?teamType&unitId&teamId | 根据单位获取相应队伍人员信息',
  getPicketCheckTeamNameByUnit: 'GET /PicketCheck/GetPicketCheckTeamNameByUnit?teamType&unitId&teamId | 根据单位获取队伍信息',
  postPicketCheckLocationInfo: 'POST /PicketCheck/picketCheckLocationInfo + body | 新增定位信息记录表',
  postPicketCheck: 'POST /PicketCheck/postPicketCheck + body | 新增纠察巡查信息',
  postPicketCheckTeamName: 'POST /PicketCheck/postPicketCheckTeamName + body | 新增队伍名称',
  queryPicketCheck: 'GET /PicketCheck/queryPicketCheck?TeamType&Status&SearchKey&Skip&Limit&ProjectId&AccountNumber&BranchOffice&UnitId | 获取纠察巡查列表信息',
  queryPicketCheckApp: 'GET /PicketCheck/queryPicketCheckApp?teamType | 获取app工程信息列表',
  queryPicketCheckTeamName: 'GET /PicketCheck/queryPicketCheckTeamName?teamType | 获取队伍名称',
  getImportantInstruction: 'GET /ImportantInstruction/{id} | 根据id去获取公告通知信息',
  putImportantInstruction: 'POST /ImportantInstruction/{id}/put + body | 修改公告通知信息',
  deleteImportantInstruction: 'POST /ImportantInstruction/{ids}/delete | 删除公告通知信息',
  getMemberPartnerType: 'GET /ImportantInstruction/getMemberPartnerType | 判断该用户的单位是否是总包 总包true',
  postImportantInstruction: 'POST /ImportantInstruction/postImportantInstruction + body | 新增公告通知信息',
  queryImportantInstruction: 'GET /ImportantInstruction/queryImportantInstruction?SearchKey&State&Type&Skip&Limit | 获取公告通知列表信息',
  setImportantInstructionState: 'POST /ImportantInstruction/setImportantInstructionState/put?Id&state | 设置公告通知状态',
}).answering<{
  getDevices: SafetyDevice[];
  getInspection: PatrolProblemCounts;
  getDeviceHistories: SafetyDeviceHistory[];
  queryInspectionRecords: Page<PatrolRecord>;
  queryKeepTheRecord: Page<PatrolRecord>;
  meetingQuery: Page<MorningMeetingRecord>;
  meetingGet: MorningMeetingRecord;
  meetingExport: FileRecord;
  querySpecialTaskApp: SpecialCheckGroup[];
  professionalCheckReport: Page<SpecialCheckRecord>;
  professionalCheckReportDetail: SpecialCheckDetail;
  exportProfessionalCheckReportDetail: FileRecord;
  specialExaminationReport: SpecialExaminationReport;
  specialExaminationExportWord: FileRecord;
  querySpecialTaskGroups: SpecialTaskGroup[];
  postSafetyEvaluation: EvaluationTaskRecord;
  getEngineeringSafetyCount: number;
  querySafetyEvaluationApp: EvaluationTaskRecord[] | Page<EvaluationTaskRecord>;
  queryScoreConfig: EvaluationOptionRecord[];
  querySafetyEvaluation: Page<EvaluationTaskRecord>;
  querySafetyEvaluationStatistics: EvaluationStatistics[];
  querySafetyEvaluationRecordDetail: EvaluationDetail;
  queryProblemResult: EvaluationProblem[];
  querySafetyEvaluationScore: EvaluationScore[];
  getPicketCheckByUser: PicketTeam | null;
  queryPicketCheckApp: Region[];
  queryPicketCheck: { items: PicketTeam[] };
  getMemberPartnerType: boolean;
  queryImportantInstruction: { items: ImportantInstruction[] };
}>() {}
