/*
 * Describes the calls by which an enterprise reports, changes and looks up its dangerous
 * sub-projects, with their work records, plans, equipment and hoisting machinery. A table of
 * endpoint strings goes to `client`, and `answering` then ties some of its keys to the models for
 * what comes back. Many resources follow the same round of query, get, patch or post, and delete,
 * where the id from a list goes into the path of the next call. The model imports are types only,
 * so they vanish at compile time and load nothing. The class itself holds no state.
 */
import { client } from '../../client';
import type { Region } from '../organisation/region.model';
import type {
  DangerousOperationRecord,
  DangerousProject,
  EngEquipment,
  GradeEntry,
  SupervisionInfo,
} from './dangerous.model';
import type { HoistingMachine, MachineItem, RegisteredMachine } from './hoisting.model';

/**
 * Paths stand below a base that itself needs `enterpriseId`; an entry without a path, such as
 * `postDangerous`, means the base. `putDangerous` thus becomes POST
 * `/api/v2/enterprise/{enterpriseId}/dangerous/{id}/put`. Changes and deletions are mostly POSTs
 * told apart by path, while `patchDeviceInfoInfo` uses PATCH itself. The verb doesn't show whether
 * a call changes data: `queryMachineItemApproveList` is a POST that reads, and
 * `excuntGetDeviceInfoInfo` a GET labelled as an update. Keys must be unique in the object, so the
 * POST beside `queryDangerousNewDetailsRecord` carries `_1`. The map given to `answering` is
 * erased at compile time, so it can't check an answer.
 */
export class DangerousApi extends client('DangerousApi', '/api/v2/enterprise/{enterpriseId}/dangerous', {
  queryDangerous:
    'GET ?RegionId&Id&CategoryId&District&SupervisoryGroup&Department&StaticLevel&DynamicLevel&Status&ImplementDate1&ImplementDate2&Skip&Limit | 获取危险源记录',
  postDangerous: 'POST + body | 新增危险源',
  putDangerous: 'POST /{id}/put + body | 修改危险源',
  deleteDangerous: 'POST /delete?id | 删除危险源',
  queryDangerousRecord: 'GET /{dangerousId}/dangerousRecord | 获取危险源操作记录数据',
  queryGradeDetail: 'GET /{dangerousId}/gradeDetail?recordId | 获取危险源等级详情记录',
  queryDangerousStatistics: 'GET /statistics?categoryId&staticLevel&department | 获取危险源记录统计表',
  queryDangerousPc:
    'GET /dangerousPc?Id&ProjectId&EngineeringId&Scale&Department&Status&ActualFromDate&ActualEndDate&ProgramApproval&ExpertArgument&Skip&Limit | 查询危大工程上报记录',
  postDangerousPc: 'POST /dangerousPc + body | 危险源上报(Pc)',
  putDangerousPc: 'POST /{id}/dangerousPc/put + body | 修改危险源(PC)',
  deleteDangerousPc: 'POST /{id}/dangerousPc/delete | 删除危险源(Pc)',
  queryDangerousNew:
    'GET /dangerousNew?EngineeringId&LibCategoryId&Scale&StaticLevel&DynamicLevel&Status&FromDate&ToDate&Skip&Limit&RegionSourceId&SearchKey | 查询危大上报记录',
  queryDangerousNewApp:
    'GET /dangerousNewApp?EngineeringId&LibCategoryId&Scale&StaticLevel&DynamicLevel&Status&FromDate&ToDate | 下载危大工程记录',
  getDangerousNew: 'GET /{id}/dangerousNew | 获取单条危险源',
  patchDangerousNew: 'POST /dangerousNew/patch + body | 新增',
  deleteDangerousNew: 'POST /{id}/dangerousNew/delete | 删除危大工程上报数据',
  queryEngineeringDangerousNew:
    'GET /QueryEngineeringDangerousNew?engineeringId&LibCategoryId&LibraryId&Status | 根据工程ID分部分项查询危大上报记录',
  queryDangerousNewRAFO:
    'GET /dangerousRAFO?EngineeringId&LibCategoryId&Scale&StaticLevel&DynamicLevel&Status&FromDate&ToDate&Skip&Limit&RegionSourceId&SearchKey | 危大工程',
  getDangerousNewRAFO: 'GET /{id}/dangerousNewRAFO | 获取危险源详细信息（监管平台）',
  postDangerousNewDataSummary: 'POST /PostDangerousNewDataSummary | 危大工程数据汇总',
  excuntHandleDangerousInfo: 'GET /excuntHandleDangerousInfo | 定时处理危大工程上报信息',
  sendDangerousNewMessage:
    'GET /sendDangerousNewMessage?projectId&engineeringName&planStartDate | 推送危大工程开工信息',
  queryDangerousRecordsNew: 'GET /dangerousRecordsNew?dangerousId&LibCategoryId&type | 查询危大上报记录',
  getDangerousRecordsNew: 'GET /{id}/dangerousRecordsNew | 获取单条危险源记录',
  patchDangerousRecordsNew: 'POST /dangerousRecordsNew/patch + body | 新增',
  deleteDangerousRecordsNew: 'POST /{id}/dangerousRecordsNew/delete | 删除危大工程上报详情记录',
  deleteDangerousRecordsNewJCJL: 'POST /{id}/dangerousRecordsNewJCJL/delete | 删除危大工程上报详情记录监测记录',
  queryDangerousRecordsNewJKBP:
    'GET /dangerousRecordsNewJKBP?dangerousId&LibCategoryId&type&RecordMainId&dictType | 查询危大上报记录  深基坑/边坡的监测记录',
  queryDangerousRecordsNewListMuster:
    'GET /queryDangerousRecordsNewListMuster?dangerousId&LibCategoryId&type&dictType | 获取19条记录统筹为一条记录',
  queryDangerousNewDetailsRecord:
    'GET /dangerousNewDetailsRecord?LibraryId&RegionId&BatchType&Flags&Skip&Limit | 获取危险源详情上报验收记录',
  queryDangerousNewDetailsRecord_1: 'POST /QueryDangerousNewDetailsRecord | 获取所有危大工程巡检记录',
  createDangerousTestLibrary: 'POST /CreateDangerousTestLibrary | 插入巡检记录入参',
  hasDangerousNewPlan: 'GET /hasDangerousNewPlan?engineeringId | 根据工程id判断是否有计划',
  isBeyondDangerousNewPlan: 'GET /isBeyondDangerousNewPlan?engineeringId&libCategoryId | 危大计划是否超过实际计划',
  queryDangerousNewPlan: 'GET /queryDangerousNewPlan?engineeringId | 获取危大计划信息',
  patchDangerousNewPlan: 'POST /patchDangerousNewPlan/patch + body | 新增',
  queryDangerousNewSupervisionPlan:
    'GET /queryDangerousNewSupervisionPlan?status&hasDangerous | 查询监督计划（监管平台）',
  querySupervise: 'GET /supervise?regionId | 获取分期下的监督信息',
  putSupervise: 'POST /supervise/put?id + body | 新增',
  querySchemeTypeName: 'GET /schemeTypeName?categoryId | 获取方案管理类型',
  patchReaderMessage: 'POST /PatchReaderMessage/patch?messageId&messageType&stTime&edTime | 已读消息',
  queryEngEquipment:
    'GET /EngEquipment/QueryEngEquipment?Id&ProjectId&EngineeringId&Bid&EquipmentName&EquipmentNo&EquipmentCount&Type&Extend&Status&SourceId&UnitTypeName&CreatorUserName&HandlerId&HandlerName&EngineeringName&ApprovalComments&UnitId&UnitName | 获取工程配置设备信息',
  getEngEquipment: 'GET /EngEquipment/getEngEquipment/{id} | 获取电子确认书信息',
  postEngEquipment: 'POST /EngEquipment/PostEngEquipment + body | 新增',
  putEngEquipment: 'POST /EngEquipment + body | 新增',
  deleteEngEquipment: 'POST /EngEquipment/deleteEngEquipment/{id} | 删除电子送达确认书',
  reportEngEquipment:
    'GET /EngEquipment/ReportEngEquipment?ProjectName&ProjectType&ProjectStatus&TeamSourceID&Skip&Limit&TeamDepartSourceID&IsUpdate&Type | 工程设备报表',
  engineeringEquipmentInfo: 'GET /EngEquipment/EngineeringEquipmentInfo | 危大工程基本情况',
  queryDangerousMachine:
    'GET /dangerousMachine?regionId&searchKey&machineType&status&code&skip&limit | 查询流动式起重机械',
  getDangerousMachine: 'GET /{id}/dangerousMachine | 获取单条流动式起重机械',
  patchDangerousMachine: 'POST /dangerousMachine/patch + body | 新增',
  deleteDangerousMachine: 'POST /{id}/dangerousMachine/delete | 删除流动式起重机械',
  postDangerousMachine: 'POST /postDangerousMachine?webSite + body | 接收起重设备推送接口',
  queryDangerousMachineBase: 'GET /dangerousMachineBase?status&code&skip&limit | 查询流动式起重机械基本',
  getDangerousMachineBase: 'GET /{id}/dangerousMachineBase | 获取单条流动式起重机械基本',
  patchDangerousMachineBase: 'POST /dangerousMachineBase/patch + body | 新增',
  deleteDangerousMachineBase: 'POST /{id}/dangerousMachineBase/delete | 删除流动式起重机械信息',
  queryDangerousMachinePersonInfo: 'GET /DangerousMachinePersonInfo?dangerousMachineId&Type | 查询流动式起重机械人员',
  getDangerousMachinePersonInfo: 'GET /{id}/dangerousMachinePersonInfo | 获取单条流动式起重机械人员',
  patchDangerousMachinePersonInfo: 'POST /dangerousMachinePersonInfo/patch + body | 新增',
  deleteDangerousMachinePersonInfo: 'POST /{id}/dangerousMachinePersonInfo/delete | 删除流动式起重机械人员',
  postMachinePerson: 'POST /PostMachinePerson?serialNum + body | 插入设备相关人员信息',
  queryDangerousMachineRecords:
    'GET /DangerousMachineRecords?dangerousMachineId&LibCategoryId&recordType | 查询流动式起重机械记录',
  getDangerousMachineRecords: 'GET /{id}/dangerousMachineRecords | 获取单条流动式起重机械记录',
  patchDangerousMachineRecords: 'POST /dangerousMachineRecords/patch + body | 新增',
  deleteDangerousMachineRecords: 'POST /{id}/dangerousMachineRecords/delete | 删除流动式起重机械记录',
  queryDangerousMachineManageList:
    'GET /QueryDangerousMachineManageList?EngineeringId&KeyWord&MachineState&Skip&Limit | 查询设备信息列表',
  getDangerousMachineManageById: 'GET /GetDangerousMachineManageById?id | 查找单个设备信息',
  getDangerousMachineManageByMachineNumber:
    'GET /GetDangerousMachineManageByMachineNumber?machineNumber&id | 此设备备案号是否已经在用',
  postDangerousMachineManage: 'POST /PostDangerousMachineManage + body | 新增设备信息',
  patchDangerousMachineManage: 'POST /PatchDangerousMachineManage/patch + body | 修改设备信息',
  deleteDangerousMachineManage: 'POST /DeleteDangerousMachineManage/delete?id | 删除设备信息',
  getCraneBaseInfoByMachineNumber: 'GET /CraneBaseInfoByMachineNumber?machineNumber | 获取起重设备基本信息',
  getUsingCraneInfoList:
    'GET /UsingCraneInfoList?prjLicenceCode&prjSuperviseCode&prjName&machineNumber&regApplyFlowNumber&lastUpdateTime&countyId | 获取在用建筑起重机械列表',
  getUsingPlateList:
    'GET /UsingPlateList?prjLicenceCode&prjSuperviseCode&prjName&usingPlateCode&machineNumber&auditStatus&lastUpdateTime&countyId | 获取建筑起重设备使用登记信息列表',
  getUsingPlateWorkersInfoByApplyFlowNumber:
    'GET /UsingPlateWorkersInfoByApplyFlowNumber?applyFlowNumber | 获取使用登记牌中特种作业人员列表',
  postUsingPlate: 'POST /PostUsingPlate?usingPlateCode + body | 插入设备使用登记信息',
  getNoticeManagersInfoBySerialNum: 'GET /NoticeManagersInfoBySerialNum?serialNum | 获取安装（拆卸）告知中责任人员列表',
  getNoticeWorkersInfoBySerialNum:
    'GET /NoticeWorkersInfoBySerialNum?serialNum | 获取安装（拆卸）告知中特种作业人员列表',
  queryDeviceInfo:
    'GET /queryDeviceInfo?projectName&projectSupNo&projectPermitCode&startTime&endTime&reginId&Skip&Limit | 获取已报装的起重机械',
  patchDeviceInfoInfo: 'PATCH /patchDeviceInfoInfo?ids&reginId | 更新移入移出状态',
  excuntGetDeviceInfoInfo: 'GET /excuntGetDeviceInfoInfo | 定时更新起重机械',
  queryHoistingMachineryRegion: 'GET /QueryHoistingMachineryRegion | 获取此用户起重机械的项目工程',
  getHoistingMachineryByRegion: 'GET /GetHoistingMachineryByRegion?regionId | 根据工程id获取危大工程的起重机械信息',
  setHoistingMachineryState: 'POST /SetHoistingMachineryState/put + body | 设置起重机械拆除状态等信息',
  receiveMachineKeepState: 'POST /ReceiveMachineKeepState + body | 接收起重机械备案状态',
  queryMachineItemApprove: 'GET /queryMachineItemApprove?SearchKey | 查询起重机械事项',
  getMachineItemApprove: 'GET /{id}/machineItemApprove | 获取单个起重机械事项',
  postMachineItemApprove: 'POST /postMachineItemApprove + body | 添加起重机械事项',
  putMachineItemApprove: 'POST /{id}/machineItemApprove/put + body | 更新起重机械事项',
  deleteMachineItemApprove: 'POST /{id}/machineItemApprove/delete | 删除起重机械事项',
  queryMachineItemApproveList: 'POST /QueryMachineItemApproveList + body | 根据ID列表，获取起重机械列表详情',
  queryMachineItemApproveDetails: 'GET /queryMachineItemApproveDetails?id&SearchKey | 查询起重机械事项详情',
  getMachineItemApproveDetails: 'GET /{id}/machineItemApproveDetails | 获取单个起重机械事项明细',
  postMachineItemApproveDetails: 'POST /postMachineItemApproveDetails + body | 添加起重机械事项',
  putMachineItemApproveDetails: 'POST /machineItemApproveDetails/put?machineItemApproveId + body | 更新起重机械事项',
  deleteMachineItemApproveDetails: 'POST /{id}/machineItemApproveDetails/delete | 删除起重机械事项',
  queryDangerousMachineReport:
    'GET /queryDangerousMachineReport?searchKey&groupId&machineType&status&countType&skip&limit&groupSourceId | 流动式起重机械报表',
  queryDangerousMachineReportArea:
    'GET /queryDangerousMachineReportArea?searchKey&groupId&area&startDate&endDate&type&isMain | 起重机械-塔吊分部情况统计表',
  queryDangerousMachineReportLevel:
    'GET /queryDangerousMachineReportLevel?searchKey&groupId&area&startDate&endDate | 起重机械-塔吊防风等级情况统计表',
  queryDangerousMachineReportDT:
    'GET /queryDangerousMachineReportDT?SearchKey&GroupId&Area&SuperviseOrg&StartDate&EndDate&Skip&Limit&ProjectName&ProjectAddress&RegionName&ConstruUnit&GGXH&OutDateStart&OutDateEnd&InstallHeightStart&InstallHeightEnd&FFDJ&SFFZ&FWNSYXRYSL&JZMC&SZDL&QTSS&JJCS&JGCS | 起重机械-塔吊报表统计',
  queryDangerousMachineReportSJJ:
    'GET /queryDangerousMachineReportSJJ?SearchKey&GroupId&Area&SuperviseOrg&StartDate&EndDate&Skip&Limit&ProjectName&ProjectAddress&RegionName&ConstruUnit&SJJXH&InstallHeightStart&InstallHeightEnd&FFDJ&SFFZ&FWNSYXRYSL&JZMC&SZDL&QTSS&JJCS&JGCS | 起重机械-施工升降机报表统计',
}).answering<{
  /**
   * The log of one sub-project, chosen by the `dangerousId` in the path. `action` tells a report
   * (1) from an update (2) and an elimination (4), whereas `status` is the server's own code, in
   * which 4 closes the log; the two fours mean different things. `gradeDetailRecord` is optional,
   * so a reader must cope with an entry that has no grades.
   */
  queryDangerousRecord: DangerousOperationRecord[];
  /**
   * A flat list that mixes grades with notes, so sort it by `tag` and `type` before reading
   * `options`. An entry with `tag` 1, `type` 1 and `options` 4 is a library's static grade of Ⅲ;
   * with `type` 2 the same 4 is dynamic level C. `options` may be missing. The query's `recordId`
   * matches the field that ties an entry to its log record.
   */
  queryGradeDetail: GradeEntry[];
  /**
   * A plain array, in keeping with a query that has no `Skip` or `Limit`, unlike
   * `queryDangerousNew` with otherwise the same filters. Its elements carry the plan fields, such
   * as `planStartDate` and `details`, while `regionName` and the other fields of the place belong
   * to the report. All of these are optional in the shared type, so the compiler won't tell which
   * source an object came from.
   */
  queryDangerousNewApp: DangerousProject[];
  /**
   * Typed as machines, although the endpoint's label speaks of sub-projects by engineering and
   * category; the type fits when `LibCategoryId` asks for a machinery category. The model is found
   * by position, as `details[0].value`, so reordering the details would show another value as the
   * model, and an empty array has no first element to read.
   */
  queryEngineeringDangerousNew: RegisteredMachine[];
  /**
   * The one answer in this map that may be `null`, so callers have to test it before they read
   * `department`. Once there is an object, its three fields are all required strings.
   */
  querySupervise: SupervisionInfo | null;
  /**
   * One type serves two purposes, parted by `type`: 2 for equipment, where `bid` is the kind of
   * machine and `equipmentCount` may apply, and 3 for a consent to electronic delivery, where
   * `bid` is the type of the party. Without the `Type` filter a caller should look at `type`
   * before it reads `bid`, since equal values can mean different things.
   */
  queryEngEquipment: EngEquipment[];
  /**
   * A single record by the id in the path, with no `null` in the type. For a consent, `status` is
   * a `ConfirmationStatus`, whose codes double from step to step: 4 is approved and 8 returned, so
   * a test such as `status >= 4` would also let through returned and withdrawn ones.
   */
  getEngEquipment: EngEquipment;
  /**
   * The call takes no query parameters; by its label the choice depends on the user. It comes
   * before `getHoistingMachineryByRegion`, which needs a `regionId` to list the machines of one
   * project.
   */
  queryHoistingMachineryRegion: Region[];
  /**
   * `demolitionState` is missing until someone has confirmed it, which makes three cases: 1
   * standing, 2 dismantled, and not yet confirmed. Compare with 2 to find dismantled machines; a
   * test for "not 1" would count the unconfirmed ones as well. An element also has the fields of
   * `DismantleConfirmation`, which a confirmation is made of.
   */
  getHoistingMachineryByRegion: HoistingMachine[];
  /**
   * `status` and `lastState` may come as strings or numbers, so convert them before comparing with
   * `MatterStatus`: `"1024" === 1024` is false, and between two strings `"32" > "1024"` is true,
   * which would put a returned application past an accepted one. As numbers the order holds, and
   * 1024 or more means that it is with the reviewers. The details come inside the answer, in
   * `machineItemApproveDetails`.
   */
  getMachineItemApprove: MachineItem;
}>() {}
