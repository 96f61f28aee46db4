/*
 * Maps calls on dangerous sub-projects to endpoints under one report path, as a table of strings
 * handed to `client`. Geology, machinery and scaffolding each have their own path group, with
 * lists that lead on to detail calls for one item; the formwork and other-works lists share the
 * scaffolding group. A further group gives overviews counted by area, danger level or project
 * type, and the last serves the ledger and the statistics meant for an outside system. Apart from
 * the one POST that updates the dynamic level, the entries are GETs. The class adds no state or
 * methods of its own.
 */
import { client } from '../../client';

/**
 * An entry reads as verb, path below the base, query names after `?`, `+ body` where one is sent,
 * and a label after `|`. So `queryDangerousGeologyBasInfoSide` stands for a GET on
 * `/api/v2/dangerousExtension/report/dangerousGeology/queryDangerousGeologyBasInfoSide` with
 * `riskProjectId`. Query names differ between neighbours: geology details take `riskProjectId` but
 * their histories `Risk_project_id`, and paging is `Start` with `Limit`, `Skip` with `Limit`, or
 * all three. Take them from the entry itself, not from a similar one. Keys can differ from paths
 * too, as `queryDangerousMachineryList` ends in `dangerousMachinerList`. Danger grade and
 * excavation acceptance exist for deep pits alone.
 */
export class DangerousExtensionApi extends client('DangerousExtensionApi', '/api/v2/dangerousExtension/report', {
  dangerousGeologyStageCodeList:
    'GET /dangerousGeology/dangerousGeologyStageCodeList?Lov_code | 施工阶段（与岩土工程类型联动）',
  getTeamIds: 'GET /dangerousGeology/getTeamIds?type&departId&groupId | 匹配监督组下的所有监督单位Id',
  queryDangerousGeologyList:
    'GET /dangerousGeology/dangerousGeologyList?Type&DepartId&GroupId&Gcmc&Risk_sub_type&Construction_stage&Unit_name&Staticlevel&Dynamic_level&Risk_leval&Monitor_warning&Xzqy&Sggy&Start&Limit | 查询危大岩土工程列表',
  queryDangerousGeologyItemDeepPitList:
    'GET /dangerousGeology/queryDangerousGeologyItemDeepPitList?ProjectId&Staticlevel&Dynamiclevel&Risk_leval&Start&Skip&Limit | 危大工程详情列表(深基坑)',
  queryDangerousGeologyItemExcavationList:
    'GET /dangerousGeology/queryDangerousGeologyItemExcavationList?ProjectId&Staticlevel&Dynamiclevel&Risk_leval&Start&Skip&Limit | 危大工程详情列表(暗挖工程)',
  queryDangerousGeologyItemSideList:
    'GET /dangerousGeology/queryDangerousGeologyItemSideList?ProjectId&Staticlevel&Dynamiclevel&Risk_leval&Start&Skip&Limit | 危大工程详情列表(边坡工程)',
  queryDangerousGeologyBasInfoDeepPit:
    'GET /dangerousGeology/queryDangerousGeologyBasInfoDeepPit?riskProjectId | 危大工程详情基本信息(深基坑)',
  queryDangerousGeologyBasInfoExcavation:
    'GET /dangerousGeology/queryDangerousGeologyBasInfoExcavation?riskProjectId | 危大工程详情基本信息(暗挖工程)',
  queryDangerousGeologyBasInfoSide:
    'GET /dangerousGeology/queryDangerousGeologyBasInfoSide?riskProjectId | 危大工程详情基本信息(边坡工程)',
  queryDangerousGeologyDailyManageDeepPit:
    'GET /dangerousGeology/queryDangerousGeologyDailyManageDeepPit?riskProjectId | 危大工程详情日常管理(深基坑)',
  queryDangerousGeologyDailyManageExcavation:
    'GET /dangerousGeology/queryDangerousGeologyDailyManageExcavation?riskProjectId | 危大工程详情日常管理(暗挖工程)',
  queryDangerousGeologyDailyManageSide:
    'GET /dangerousGeology/queryDangerousGeologyDailyManageSide?riskProjectId | 危大工程详情日常管理(边坡工程)',
  queryDangerousGeologyDangerGradeDeepPit:
    'GET /dangerousGeology/queryDangerousGeologyDangerGradeDeepPit?riskProjectId | 危大工程详情危险等级(深基坑)',
  queryDangerousGeologyExcavationAccDeepPit:
    'GET /dangerousGeology/queryDangerousGeologyExcavationAccDeepPit?riskProjectId | 危大工程详情开挖验收(深基坑)',
  queryDangerousGeologyMonitorDeepPit:
    'GET /dangerousGeology/queryDangerousGeologyMonitorDeepPit?riskProjectId | 危大工程详情基坑监测(深基坑)',
  queryDangerousGeologyMonitorExcavation:
    'GET /dangerousGeology/queryDangerousGeologyMonitorExcavation?riskProjectId | 危大工程详情基坑监测(暗挖工程)',
  queryDangerousGeologyMonitorSide:
    'GET /dangerousGeology/queryDangerousGeologyMonitorSide?riskProjectId | 危大工程详情基坑监测(边坡工程)',
  queryDangerousGeologySpecialprogramDeepPit:
    'GET /dangerousGeology/queryDangerousGeologySpecialprogramDeepPit?riskProjectId | 危大工程详情施工专项方案(深基坑)',
  queryDangerousGeologySpecialprogramExcavation:
    'GET /dangerousGeology/queryDangerousGeologySpecialprogramExcavation?riskProjectId | 危大工程详情施工专项方案(暗挖工程)',
  queryDangerousGeologySpecialprogramSide:
    'GET /dangerousGeology/queryDangerousGeologySpecialprogramSide?riskProjectId | 危大工程详情施工专项方案(边坡工程)',
  queryDangerousGeologyInspectionRecordDeepPitList:
    'GET /dangerousGeology/queryDangerousGeologyInspectionRecordDeepPitList?Risk_project_id&CheckId&Check_date&Check_type&Start&Limit&Result&CheckPassStatus | 危大工程历史巡查记录(深基坑)',
  queryDangerousGeologyInspectionRecordExcavationList:
    'GET /dangerousGeology/queryDangerousGeologyInspectionRecordExcavationList?Risk_project_id&CheckId&Check_date&Check_type&Start&Limit&Result&CheckPassStatus | 危大工程历史巡查记录(暗挖工程)',
  queryDangerousGeologyInspectionRecordSideList:
    'GET /dangerousGeology/queryDangerousGeologyInspectionRecordSideList?Risk_project_id&CheckId&Check_date&Check_type&Start&Limit&Result&CheckPassStatus | 危大工程历史巡查记录(边坡工程)',
  queryDangerousGeologyTestReportDeepPitList:
    'GET /dangerousGeology/queryDangerousGeologyTestReportDeepPitList?Risk_project_id&RecordId&BeginDate&EndDate&Survey_warning&Start&Limit | 危大工程历史监测信息(深基坑)',
  queryDangerousGeologyTestReportExcavationList:
    'GET /dangerousGeology/queryDangerousGeologyTestReportExcavationList?Risk_project_id&RecordId&BeginDate&EndDate&Survey_warning&Start&Limit | 危大工程历史监测信息(暗挖工程)',
  queryDangerousGeologyTestReportSideList:
    'GET /dangerousGeology/queryDangerousGeologyTestReportSideList?Risk_project_id&RecordId&BeginDate&EndDate&Survey_warning&Start&Limit | 危大工程历史监测信息(边坡工程)',
  updateDangerousNewDynamicLevelName:
    'POST /dangerousGeology/updateDangerousNewDynamicLevelName + body | 更新危大工程动态等级',
  queryDangerousMachineryList:
    'GET /dangerousMachinery/dangerousMachinerList?Type&DepartId&GroupId&RiskType&RiskSubType&ProjectName&RunState&UnitName&Staticlevel&Dynamiclevel&Level&Xzqy&Start&Limit | 大型设备列表查询',
  dangerousMachinerListSpinner: 'GET /dangerousMachinery/dangerousMachinerListSpinner?type&riskType | 起重机械下拉列表',
  dangerousMachinerDetailedDT: 'GET /dangerousMachinery/DangerousMachinerDetailedDT?risk_id | 大型设备基本信息-吊塔',
  dangerousMachinerDetailedMSQZJ:
    'GET /dangerousMachinery/DangerousMachinerDetailedMSQZJ?risk_id | 大型设备基本信息-门式起重机',
  dangerousMachinerDetailedSJJ:
    'GET /dangerousMachinery/DangerousMachinerDetailedSJJ?risk_id | 大型设备基本信息-升降机',
  dangerousMachinerDetailedQT: 'GET /dangerousMachinery/DangerousMachinerDetailedQT?risk_id | 大型设备基本信息-其他',
  dangerousMachinerDaily: 'GET /dangerousMachinery/DangerousMachinerDaily?risk_id | 大型设备-日常管理信息',
  dangerousMachinerWorkList: 'GET /dangerousMachinery/DangerousMachinerWorkList?risk_id | 大型设备-作业列表',
  dangerousMachinerWorkDetailed: 'GET /dangerousMachinery/DangerousMachinerWorkDetailed?risk_id | 大型设备-作业信息',
  queryDangerousMachinerProgramme:
    'GET /dangerousMachinery/QueryDangerousMachinerProgramme?risk_id | 大型设备-方案管理查询',
  queryDangerousMachinerPatrolList:
    'GET /dangerousMachinery/QueryDangerousMachinerPatrolList?Risk_id&Check_type&Start_time&End_time&Start&Limit | 大型设备-巡检列表查询',
  queryDangerousMachinerMaintenanceList:
    'GET /dangerousMachinery/QueryDangerousMachinerMaintenanceList?Risk_id&Wb_state&Start_time&End_time&Start&Skip&Limit | 大型设备-维保列表查询',
  queryDangerousMachinerCheckList:
    'GET /dangerousMachinery/QueryDangerousMachinerCheckList?Risk_id&Jc_type&Start_time&End_time&start&Limit | 大型设备-检测列表查询',
  queryDangerousMachineryTowerByArea:
    'GET /dangerousMachinery/QueryDangerousMachineryTowerByArea?type&departId&groupId | 大型设备-吊塔项目总览(按行政区域分类统计)',
  queryDangerousMachineryTowerByDangLeav:
    'GET /dangerousMachinery/QueryDangerousMachineryTowerByDangLeav?type&departId&groupId | 大型设备-吊塔项目总览(按危险级别分类统计)',
  queryDangerousMachineryCraneByArea:
    'GET /dangerousMachinery/QueryDangerousMachineryCraneByArea?type&departId&groupId | 大型设备-门式起重机项目总览(按行政区域分类统计)',
  queryDangerousMachineryCraneByDangLeav:
    'GET /dangerousMachinery/QueryDangerousMachineryCraneByDangLeav?type&departId&groupId | 大型设备- 门式起重机项目总览(按危险级别分类统计)',
  queryDangerousMachineryElevatorByArea:
    'GET /dangerousMachinery/QueryDangerousMachineryElevatorByArea?type&departId&groupId | 大型设备-升降机项目总览(按行政区域分类统计)',
  queryDangerousMachineryElevatorByDangLeav:
    'GET /dangerousMachinery/QueryDangerousMachineryElevatorByDangLeav?type&departId&groupId | 大型设备-升降机项目总览(按危险级别分类统计)',
  dangerousScaffoldingList:
    'GET /dangerousScaffolding/dangerousScaffoldingList?Type&DepartId&GroupId&RiskType&RiskSubType&ProjectName&RunState&UnitName&Staticlevel&Dynamiclevel&Level&Start&Limit | 脚手架列表查询',
  dangerousScaffoldingBasicInfo: 'GET /dangerousScaffolding/dangerousScaffoldingBasicInfo?risk_id | 脚手架基本信息',
  dangerousScaffoldingEquipmentInfo:
    'GET /dangerousScaffolding/dangerousScaffoldingEquipmentInfo?sub_id | 脚手架设备基本信息表',
  dangerousScaffoldingDaily: 'GET /dangerousScaffolding/dangerousScaffoldingDaily?risk_id | 脚手架日常管理信息',
  dangerousScaffoldingWorkList: 'GET /dangerousScaffolding/dangerousScaffoldingWorkList?risk_id | 脚手架作业列表',
  dangerousScaffoldingWorkDetailed:
    'GET /dangerousScaffolding/dangerousScaffoldingWorkDetailed?risk_id | 脚手架作业信息',
  dangerousScaffoldingProgramme: 'GET /dangerousScaffolding/dangerousScaffoldingProgramme?risk_id | 脚手架方案管理',
  dangerousScaffoldingPatrolList:
    'GET /dangerousScaffolding/dangerousScaffoldingPatrolList?Risk_id&Check_type&Start_time&End_time&Start&Limit | 脚手架巡检列表',
  dangerousScaffoldingMaintenanceList:
    'GET /dangerousScaffolding/dangerousScaffoldingMaintenanceList?Risk_id&Wb_state&Start_time&End_time&Start&Skip&Limit | 脚手架-维保列表查询',
  dangerousTouchPanelList:
    'GET /dangerousScaffolding/dangerousTouchPanelList?Type&DepartId&GroupId&RiskType&RiskSubType&ProjectName&RunState&UnitName&Staticlevel&Dynamiclevel&Level&Start&Limit | 模板工程列表查询',
  dangerousTouchPanelBasicInfo: 'GET /dangerousScaffolding/dangerousTouchPanelBasicInfo?risk_id | 模板工程基本信息',
  dangerousTouchPanelCheckInfo: 'GET /dangerousScaffolding/dangerousTouchPanelCheckInfo?risk_id | 模板工程验收信息',
  dangerousTouchPanelProcess: 'GET /dangerousScaffolding/dangerousTouchPanelProcess?risk_id | 模板工程过程控制信息',
  dangerousTouchPanelProgramme: 'GET /dangerousScaffolding/dangerousTouchPanelProgramme?risk_id | 模板工程方案管理',
  dangerousTouchPanelPatrolList:
    'GET /dangerousScaffolding/dangerousTouchPanelPatrolList?Risk_id&Check_type&Start_time&End_time&Start&Limit | 模板工程巡检列表',
  dangerousOtherList:
    'GET /dangerousScaffolding/dangerousOtherList?Type&DepartId&GroupId&RiskType&RiskSubType&ProjectName&RunState&UnitName&Staticlevel&Dynamiclevel&Level&Start&Limit | 其他工程列表查询',
  queryDangerousOverview: 'GET /dangerousOverview/dangerousOverview?Type&DepartId&GroupId | 危大工程总览',
  queryDangerousOverviewDeeppitByArea:
    'GET /dangerousOverview/queryDangerousOverviewDeeppitByArea?type&departId&groupId | 深基坑项目总览(按行政区域分类统计)',
  queryDangerousOverviewDeeppitByDangLeav:
    'GET /dangerousOverview/queryDangerousOverviewDeeppitByDangLeav?type&departId&groupId | 深基坑项目总览(按危险级别分类统计)',
  queryDangerousOverviewDeeppitByDangLeavAndWar:
    'GET /dangerousOverview/queryDangerousOverviewDeeppitByDangLeavAndWar?type&departId&groupId | 深基坑项目总览(监测信息按危险级别和预警统计)',
  queryDangerousOverviewDeeppitByProType:
    'GET /dangerousOverview/queryDangerousOverviewDeeppitByProType?type&departId&groupId | 深基坑项目总览(超控制项目按类型分布统计)',
  queryDangerousOverviewDugByArea:
    'GET /dangerousOverview/queryDangerousOverviewDugByArea?type&departId&groupId | 暗挖项目总览(按行政区域分类统计)',
  queryDangerousOverviewDugByDangLeav:
    'GET /dangerousOverview/queryDangerousOverviewDugByDangLeav?type&departId&groupId | 暗挖项目总览(按危险级别分类统计)',
  queryDangerousOverviewDugByDangLeavAndWar:
    'GET /dangerousOverview/queryDangerousOverviewDugByDangLeavAndWar?type&departId&groupId | 暗挖项目总览(监测信息按危险级别和预警统计)',
  queryDangerousOverviewDugByProType:
    'GET /dangerousOverview/queryDangerousOverviewDugByProType?type&departId&groupId | 暗挖项目总览(超控制项目按类型分布统计)',
  queryDangerousOverviewHighslopeByArea:
    'GET /dangerousOverview/queryDangerousOverviewHighslopeByArea?type&departId&groupId | 高边坡项目总览(按行政区域分类统计)',
  queryDangerousOverviewHighslopeByDangLeav:
    'GET /dangerousOverview/queryDangerousOverviewHighslopeByDangLeav?type&departId&groupId | 高边坡项目总览(按危险级别分类统计)',
  queryDangerousOverviewHighslopeByDangLeavAndWar:
    'GET /dangerousOverview/queryDangerousOverviewHighslopeByDangLeavAndWar?type&departId&groupId | 高边坡项目总览(监测信息按危险级别和预警统计)',
  queryDangerousOverviewHighslopeByProType:
    'GET /dangerousOverview/queryDangerousOverviewHighslopeByProType?type&departId&groupId | 高边坡项目总览(超控制项目按类型分布统计)',
  queryDangerousLibraryCategory: 'GET /dangerousOverview/queryDangerousLibraryCategory?parentId | 查询危大工程分部分项',
  queryDangerousDangerousLedgerList:
    'GET /DangerousReport/queryDangerousDangerousLedgerList?EnterpriseId&StateTime&EndTime&LibCategoryId&StaticLevelName&DynamicLevelName&ProjectId&Area&OrgName&Status&Skip&Limit | 危大工程台账列表(对外接口质监系统使用)',
  queryDangerousSupervisionStatistics:
    'GET /DangerousReport/dangerousSupervisionStatistics?EnterpriseId&FromDate&ToDate | 危大工程根据监督部统计(对外接口质监系统使用)',
}) {}
