import { client } from '../../client';
import type { OnlineCamera, VideoProject } from '../files/video.model';
import type { EngineeringPost, EngineeringSite } from './engineering.model';

export class SourceExtensionApi extends client('SourceExtensionApi', '/api/v2/sourceExtension', {
  morningMeetingDepart: 'GET /report/MorningMeeting/MorningMeetingDepart?Type&DepartId&GroupId&Month',
  morningMeetingDetail:
    'GET /report/MorningMeeting/MorningMeetingDetail?Prj_id&Start_time&End_time&Edu_state&Start&Limit',
  morningMeetingGroup: 'GET /report/MorningMeeting/MorningMeetingGroup?Type&DepartId&GroupId&Month',
  morningMeetingList:
    'GET /report/MorningMeeting/MorningMeetingList?Type&DepartId&GroupId&Gcmc&Start_time&End_time&Is_complete&Project_type&Is_edu&Prj_type&Sgjd&Person_type&Org_id&Start&Limit',
  morningMeetingProjectUser: 'GET /report/MorningMeeting/MorningMeetingProjectUser?Type&DepartId&GroupId&Month',
  percentDetailed: 'GET /report/Percent/PercentDetailed?Check_id',
  percentList:
    'GET /report/Percent/PercentList?Type&DepartId&GroupId&Gcmc&Check_result&Rectify_state&Xmfl&Xmqy&Start_time&End_time&Start&Limit&Id&Code',
  percentProjectArea: 'GET /report/Percent/PercentProjectArea?Type&DepartId&GroupId&Month&DateType',
  percentProjectType: 'GET /report/Percent/PercentProjectType?Type&DepartId&GroupId&Month&DateType',
  percentQuotaProject: 'GET /report/Percent/PercentQuotaProject?Type&DepartId&GroupId&Condation',
  percentSuperviseCompany: 'GET /report/Percent/PercentSuperviseCompany?Type&DepartId&GroupId&Month&DateType',
  queryDangerousNotUpdated: 'GET /report/projectOverview/{projectId}/dangerousNotUpdated',
  queryDangerousThreeLevelBySourceId: 'GET /report/projectOverview/{projectId}/dangerousThreeLevelBySourceId',
  queryLawEnforcementDocument: 'GET /report/projectOverview/{projectId}/lawEnforcementDocument',
  querySceneManageNotChecked: 'GET /report/projectOverview/{projectId}/sceneManageNotChecked',
  realSceneInfo: 'POST /report/RealScene/RealSceneInfo?ProjectId',
  queryReportSafetyEvaluationDetail: 'GET /report/safetyEvaluation/reportSafetyEvaluationDetail?check_Id',
  reportSafetyEvaluationByProjectType:
    'GET /report/safetyEvaluation/reportSafetyEvaluationByProjectType?Type&DepartId&GroupId&Month&DateType',
  reportSafetyEvaluationBySupervisoryUnit:
    'GET /report/safetyEvaluation/reportSafetyEvaluationBySupervisoryUnit?Type&DepartId&GroupId&Month&DateType',
  reportSafetyEvaluationList:
    'GET /report/safetyEvaluation/reportSafetyEvaluationList?Type&DepartId&GroupId&Gcmc&Check_type&Start_time&End_time&Unit&Check_state&Start&Limit&Is_complete&Project_type&Org_id',
  reportSpecialCheckByComplete: 'GET /report/specialCheck/reportSpecialCheckByComplete?Type&DepartId&GroupId&Month',
  reportSpecialCheckByProjectType:
    'GET /report/specialCheck/reportSpecialCheckByProjectType?Type&DepartId&GroupId&Month',
  reportSpecialCheckByTeamType:
    'GET /report/specialCheck/reportSpecialCheckByTeamType?Type&DepartId&GroupId&Month&CheckType',
  reportSpecialCheckList:
    'GET /report/specialCheck/reportSpecialCheckList?Type&DepartId&GroupId&Gcmc&Check_unit&Start_time&End_time&Check_topic&Check_state&Start&Limit&is_complete&project_type&task_id&org_id',
  getDangerType: 'GET /report/threeLevels/GetDangerType?check_type',
  reqortCheckInfo: 'GET /report/threeLevels/reqortCheckInfo?check_item_id',
  reqortCheckList:
    'GET /report/threeLevels/reqortCheckList?project_id&check_type&start_time&end_time&rectify_state&problem_type&start&limit',
  reqortList:
    'GET /report/threeLevels/reqortList?type&departId&groupId&gcmc&check_type&check_unit&supervise_unit&start_time&end_time&check_state&start&limit&is_complete&project_type&org_id',
  reqortProblemList:
    'GET /report/threeLevels/reqortProblemList?check_id&start_time&end_time&check_result&rectify_state&start&limit',
  reqortStatisticsByProjectType:
    'GET /report/threeLevels/reqortStatisticsByProjectType?Type&DepartId&GroupId&Month&DateType',
  reqortStatisticsBySuperType:
    'GET /report/threeLevels/reqortStatisticsBySuperType?Type&DepartId&GroupId&Month&DateType',
  getWarningManageDetail: 'GET /report/warningMessage/getWarningManageDetail?id',
  getWarningManageList:
    'GET /report/warningMessage/getWarningManageList?Type&DepartId&GroupId&List_type&Project_name&Problem_level&Warn_type&Start_time&End_time&Start&Limit&Org_id',
  getWarningMessageList:
    'GET /report/warningMessage/getWarningMessageList?id&engineeringId&eventType&status&start&limit&Skip&limit',
  getWarningMessageOverview: 'GET /report/warningMessage/getWarningMessageOverview?type&departId&groupId',
  postMessageDeleteData: 'POST /report/warningMessage/messageDeleteData + body',
  getProjectAndSiteShipListById:
    'GET /DataSync/getProjectAndSiteShipListById?projectId | 根据工程id获取监管平台工程站点信息',
  getRegionMemberRelationship:
    'GET /DataSync/GetRegionMemberRelationship?enterpriseId&regionId&sourceId&userId&jobNumber&jobType | 获取人员对应工程的岗位信息',
  postJsonAsync: 'POST /external/{enterpriseId}/proxy?externalKey&externalUrl + body | 代理post的json提交',
  queryOnlineVideo: 'GET /videosnap/QueryOnlineVideo?enterpriseId&projectSourceID&EngSourceID | 获取在线视频列表',
  queryOnlineVideoProject:
    'GET /videosnap/QueryOnlineVideoProject?enterpriseId&TeamId&ProjectName&Name&SystemType | 获取在线视频项目列表',
  updateProSubSiteById: 'POST /DataSync/updateProSubSiteById?projectId + body | 新增监管平台工程站点信息',
  getInfoByProjectId: 'GET /DataSync/GetInfoByProjectId?projectId',
  getInsuranceProjectTarget: 'POST /DataSync/GetInsuranceProjectTarget?prjId&riskCoefficient',
  getMeasure: 'GET /DataSync/GetMeasure?projectType&evaluateUnitId&riskPointId&hazardNameId&projectIdSource',
  getPointHazard: 'GET /DataSync/GetPointHazard?page&rows&projectId&evaluateUnitId&accidentType&extreme_risk&real_risk',
  getProjectScreen:
    'GET /DataSync/GetProjectScreen?page&rows&superviseUnit&rxProjectId&projectName&superviseUnitName&checkStatus&extremeRiskLevel&realRiskLevel&isDeclare&prjStatus',
  getProjectScreenId: 'GET /DataSync/GetProjectScreenId?id',
  getProjectScreenReport: 'GET /DataSync/GetProjectScreenReport?codeId',
  getProjectSitesById: 'GET /DataSync/getProjectSitesById?projectId',
  patchDangerousMachineRecords: 'POST /DataSync/dangerousMachineRecords/patch?enterpriseId + body',
  pointHazardExtreme: 'GET /DataSync/PointHazardExtreme?casualties&propertyLoss',
  pointHazardExtremeLevel: 'POST /DataSync/PointHazardExtremeLevel?extremelevel + body',
  pointHazardProjectId: 'GET /DataSync/PointHazardProjectId?projectId&evaluateUnitId&id',
  pointHazardUnit: 'GET /DataSync/PointHazardUnit?type&id',
  queryProjectAndSiteShipList: 'GET /DataSync/queryProjectAndSiteShipList?projectId',
  saveInsuranceProjectTarget: 'POST /DataSync/SaveInsuranceProjectTarget + body',
  updateAllProjectLatLngDataSync: 'GET /DataSync/UpdateAllProjectLatLngDataSync?enterpriseId',
  updateProjectDataSync: 'GET /DataSync/UpdateProjectDataSync?projectId',
  postDeviceRealtimeData: 'GET /EquipmentRealtime/PostDeviceRealtimeData?projectid',
  postElevatorRealData: 'GET /EquipmentRealtime/PostElevatorRealData?alarm_type&projectId&guid&beginTime&endTime',
  postTowerListQuery: 'GET /EquipmentRealtime/PostTowerListQuery?projectid',
  postTowerTestData: 'GET /EquipmentRealtime/PostTowerTestData?alarm_type&projectId&guid&beginTime&endTime',
  queryPersonLogList: 'GET /PersonAttendance/QueryPersonLogList?engId&idNum&month&StTime&EdTime&pageIndex&pageSize',
  operationLogQuery: 'GET /PersonalFocus/OperationLogQuery?enterpriseId&personnelId',
  personalFocusExcel:
    'GET /PersonalFocus/PersonalFocusExcel?enterpriseId&projectName&startTime&endTime&disposeStatus&personName&phone',
  personalFocusQuery:
    'GET /PersonalFocus/PersonalFocusQuery?enterpriseId&currPage&limit&projectName&startTime&endTime&disposeStatus&personName&phone&projectId&superviseUnit&personnelId',
  personalFocusUpdate: 'POST /PersonalFocus/PersonalFocusUpdate?enterpriseId + body',
  queryEngPersonnelList: 'GET /ProjectKanban/QueryEngPersonnelList?EngId&StTime&EdTime&PageIndex&PageSize&UserID',
  synEngAttendanceList: 'GET /ProjectKanban/SynEngAttendanceList?EngId&StTime&EdTime&PageIndex&PageSize&UserID',
  synEngPersonnelList: 'GET /ProjectKanban/SynEngPersonnelList?EngId&StTime&EdTime&PageIndex&PageSize&UserID',
  queryRegionBatchData: 'GET /vocationalWork/QueryRegionBatchData?stDate&edDate',
  sendWarningMessage: 'POST /report/warningMessage/sendWarningMessage + body | 发送预警消息',
}).answering<{
  getProjectAndSiteShipListById: EngineeringSite[];
  getRegionMemberRelationship: EngineeringPost[];
  postJsonAsync: { data?: unknown };
  queryOnlineVideo: OnlineCamera[];
  queryOnlineVideoProject: VideoProject[];
}>() {}
