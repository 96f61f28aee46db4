import { client } from '../../client';
import type { DictionaryEntry, Enterprise, EnterpriseMember, PartnerEnterprise } from './enterprise.model';
import type { Team } from './partner.model';

export class EnterprisesApi extends client('EnterprisesApi', '/api/v2', {
  query: 'GET /enterprise/{enterpriseId}/enterprises?key&fields&self&type&isQueryAll | 查询企业信息',
  members: 'GET /enterprise/{enterpriseId}/members?type&key&mode&isParent&isQueryAll | 查询企业成员信息',
  partners: 'GET /enterprise/{enterpriseId}/partners?type&mode&key&fields&idLength&UnitId',
  getBindEngineeringSourceId:
    'GET /enterprise/{enterpriseId}/members/GetBindEngineeringSourceId?ascriptionFlag | 根据登陆用户ID获取绑定工程的SourceId',
  get: 'GET /enterprise/{enterpriseId}/enterprises/{id}?fileds | 获取企业信息详细信息',
  teams: 'GET /enterprise/{enterpriseId}/teams | 查询团队信息',
  _delete: 'POST /enterprise/{enterpriseId}/enterprises/{id}/delete',
  partnersQueryPage: 'GET /enterprise/{enterpriseId}/enterprises/PartnersQueryPage?RegionIds&Type&Key&Skip&Limit',
  patch: 'POST /enterprise/{enterpriseId}/enterprises/{id}/patch + body',
  post: 'POST /enterprise/{enterpriseId}/enterprises + body',
  postOperationLog: 'POST /enterprise/{enterpriseId}/enterprises/operationLog + body',
  put: 'POST /enterprise/{enterpriseId}/enterprises/{id}/put + body',
  queryAll: 'GET /enterprise/{enterpriseId}/enterprises/queryAll',
  queryEnterpriseMember: 'GET /enterprise/{enterpriseId}/enterprises/queryEnterpriseMember?sourceId',
  queryPartnersV2: 'GET /enterprise/{enterpriseId}/enterprises/partnersV2?Type&Key&RegionId&Skip&Limit',
  getMemberDetailsV2: 'GET /enterprise/{enterpriseId}/members/{id}/memberDetailsV2',
  isManageOfRegion: 'GET /enterprise/{enterpriseId}/members/IsManageOfRegion?regionId&accountNumber&roleType',
  membersDelete: 'POST /enterprise/{enterpriseId}/members/{id}/delete',
  membersExists: 'GET /enterprise/{enterpriseId}/members/exists?memberId&key',
  membersGet: 'GET /enterprise/{enterpriseId}/members/{id}',
  membersPatch: 'POST /enterprise/{enterpriseId}/members/{id}/patch + body',
  membersPost: 'POST /enterprise/{enterpriseId}/members?isMigrate + body <- {enterpriseId} body isMigrate',
  membersPut: 'POST /enterprise/{enterpriseId}/members/{id}/put + body',
  membersReference: 'GET /enterprise/{enterpriseId}/members/reference?memberId',
  membersSync: 'POST /enterprise/{enterpriseId}/members/sync',
  membersSyncGet: 'GET /enterprise/{enterpriseId}/members/sync',
  postOnlyAddMember: 'POST /enterprise/{enterpriseId}/members/postOnlyAddMember + body',
  queryCheckMember:
    'GET /enterprise/{enterpriseId}/members/checkMember?AccountNumber&EnterpriseId&PhoneNumber&MemberId',
  queryEngineeringMember: 'GET /enterprise/{enterpriseId}/members/QueryEngineeringMember?EngineeringId&EngSourceid',
  queryIDCard: 'GET /enterprise/{enterpriseId}/members/QueryIDCard?type',
  queryMemberAll: 'GET /enterprise/{enterpriseId}/members/memberAll?parentId&type&enterpriseType',
  queryMemberAllV2:
    'GET /enterprise/{enterpriseId}/members/memberAllV2?ParentId&Type&EnterpriseType&RegionId&Key&Skip&Limit',
  queryMemberAndRegion: 'GET /enterprise/{enterpriseId}/members/QueryMemberAndRegion?partnerId',
  queryMemberByRegionId: 'GET /enterprise/{enterpriseId}/members/region/{regionId}/QueryMemberByRegionId',
  transferMember:
    'POST /enterprise/{enterpriseId}/members/transferMember/patch?FromMemberId&CurrentMemberId&AccountNumber&CurrentEnterpriseId',
  partnersExGet: 'GET /enterprise/{enterpriseId}/partners/regions/{regionId}?professionIds&type&partnerType',
  partnersGet: 'GET /enterprise/{enterpriseId}/partners/{id}',
  partnersOLDelete: 'POST /enterprise/{enterpriseId}/partners/optionalL/{id}/delete',
  partnersOLIEGet: 'GET /enterprise/{enterpriseId}/partners/optionalL/isExists?name&id',
  partnersOLPost: 'POST /enterprise/{enterpriseId}/partners/optionalL + body',
  partnersOLPut: 'POST /enterprise/{enterpriseId}/partners/optionalL/{id}/put + body',
  partnersOLQuery: 'GET /enterprise/{enterpriseId}/partners/optionalL?key',
  partnersQuery: 'GET /enterprise/{enterpriseId}/partners/{id}/regions?contactCode&fields',
  partnersSync: 'POST /enterprise/{enterpriseId}/partners/sync',
  partnersSyncGet: 'GET /enterprise/{enterpriseId}/partners/sync',
  teamsDelete: 'POST /enterprise/{enterpriseId}/teams/{id}/delete',
  teamsGet: 'GET /enterprise/{enterpriseId}/teams/{id}',
  teamsMembersPost: 'POST /enterprise/{enterpriseId}/teams/{id}/members + body',
  teamsMembersPut: 'POST /enterprise/{enterpriseId}/teams/{id}/members/put + body',
  teamsPost: 'POST /enterprise/{enterpriseId}/teams + body',
  teamsPut: 'POST /enterprise/{enterpriseId}/teams/{id}/put + body',
  org: 'GET /enterprise/{enterpriseId}/EnterprseOrg',
  dataDictionary: 'GET /enterprise/{enterpriseId}/baseData/dataDictionary?type | 根据数据字典',
  dataTypeDictionary: 'GET /enterprise/{enterpriseId}/baseData/dataTypeDictionary?type',
  deleteCustomConfig: 'POST /enterprise/{enterpriseId}/baseData/{id}/customConfig/delete',
  patchCustomConfig: 'POST /enterprise/{enterpriseId}/baseData/{type}/customConfig/put + body',
  putDataDictionary: 'POST /enterprise/{enterpriseId}/baseData/{id}/dataDictionary/put + body',
  queryConstructionStage:
    'GET /enterprise/{enterpriseId}/baseData/{type}/queryConstructionStage <- {type} {enterpriseId}',
  queryCustomConfig: 'GET /enterprise/{enterpriseId}/baseData/customConfig?type',
  asyncPostDatas: 'GET /enterprise/{enterpriseId}/asyncPostDatas?userId',
  asyncPostDatasDelete: 'POST /enterprise/{enterpriseId}/asyncPostDatas/{id}/delete',
  asyncPostDatasGet: 'GET /enterprise/{enterpriseId}/asyncPostDatas/{id}',
  asyncPostDatasPut: 'POST /enterprise/{enterpriseId}/asyncPostDatas/{id}/reSubmit/put',
  queryLinUp: 'GET /enterprise/{enterpriseId}/asyncPostDatas/QueryLinUp?userId',
  mainDatasPassiveExSync: 'POST /enterprise/{enterpriseId}/mainDatas/sync/passiveEx + body',
  mainDatasPassiveSync:
    'POST /enterprise/{enterpriseId}/mainDatas/sync/passive?token + body <- {enterpriseId} body token',
  mainDatasProjectPost: 'POST /enterprise/{enterpriseId}/mainDatas/projects + body',
  mainDatasProjectQuery: 'GET /enterprise/{enterpriseId}/mainDatas/projects?CompanyId&Skip&Limit',
  mainDatasRegionPost: 'POST /enterprise/{enterpriseId}/mainDatas/regions + body',
  mainDatasRegionQuery: 'GET /enterprise/{enterpriseId}/mainDatas/regions?ParentId&RegionType&Key',
  mainDatasSync: 'GET /enterprise/{enterpriseId}/mainDatas/syncMain?regionType',
  mainDatasSyncById: 'POST /enterprise/{enterpriseId}/mainDatas/sync/{id}/put?regionType',
  mainDatasSyncGet: 'GET /enterprise/{enterpriseId}/mainDatas/sync?regionType',
  getWeatherV1: 'GET /enterprise/{enterpriseId}/weather?City',
  deletePersonalHealthy: 'POST /enterprises/{enterpriseId}/PersonalHealthy/{id}/delete',
  deletePersonalTemperatureMeasure: 'POST /enterprises/{enterpriseId}/PersonalHealthy/TemperatureMeasure/{id}/delete',
  personalHealthyExcelTemplate: 'POST /enterprises/{enterpriseId}/PersonalHealthy/PersonalHealthyExcelTemplate',
  personalHealthyToBrinmoor: 'POST /enterprises/{enterpriseId}/PersonalHealthy/PersonalHealthyToBrinmoor?count',
  postPersonalHealthy: 'POST /enterprises/{enterpriseId}/PersonalHealthy + body',
  postPersonalTemperatureMeasure: 'POST /enterprises/{enterpriseId}/PersonalHealthy/TemperatureMeasure + body',
  qeruyHealthyImport: 'POST /enterprises/{enterpriseId}/PersonalHealthy/QeruyHealthyImport?Skip&Limit&Type',
  queryPersonalHealthy:
    'GET /enterprises/{enterpriseId}/PersonalHealthy?Skip&Limit&ProjectId&EngineeringId&CompanyID&UserName',
  queryPersonalTemperatureMeasure:
    'GET /enterprises/{enterpriseId}/PersonalHealthy/TemperatureMeasure?Skip&Limit&UserIdNumber&IsCoughFever&MeasureBeginTime&MeasureEndTime',
  savePersonalHealthyExcel:
    'POST /enterprises/{enterpriseId}/PersonalHealthy/SavePersonalHealthyExcel?projectId&engineeringId&companyID&fileId',
  saveTemperatureMeasureExcel:
    'POST /enterprises/{enterpriseId}/PersonalHealthy/TemperatureMeasure/SaveTemperatureMeasureExcel?fileId',
  temperatureMeasureExcelTemplate:
    'POST /enterprises/{enterpriseId}/PersonalHealthy/TemperatureMeasure/TemperatureMeasureExcelTemplate',
}).answering<{
  query: Enterprise[];
  members: EnterpriseMember[];
  partners: PartnerEnterprise[];
  getBindEngineeringSourceId: string | string[];
  get: Enterprise;
  teams: Team[];
  dataDictionary: DictionaryEntry[];
}>() {}
