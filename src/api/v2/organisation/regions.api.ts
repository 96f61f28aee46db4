import { client } from '../../client';
import type { LayoutDrawing, RegionDrawing, RegionLayout } from '../files/region-drawing.model';
import type { PartnerMember, PartnerUnit, ProfessionDivision, RegionDivision, TeamDivision, UnitDivision } from './partner.model';
import type { ProblemCount, Project, ProjectCompany, Region, SceneRecord, Section } from './region.model';

export class RegionsApi extends client('RegionsApi', '/api/v2/enterprise/{enterpriseId}', {
  query: 'GET /regions?parentId&regionType&key&status&fields&showStatus | 查询区域信息（无项目公司）',
  get: 'GET /regions/{id} | 获取区域详细信息',
  problemNum: 'GET /regions/problemNum?parentId&regionType&batchType | 获取分工问题数量',
  projects: 'GET /projects?key&fields&status | 查询项目、成员及扩展信息',
  projectsGet: 'GET /projects/{id}?fields | 获取项目信息',
  projectsPatch: 'POST /projects/{id}/patch + body | 更新项目信息',
  projectCompanyQuery: 'GET /projects/{engineeringId}/ProjectCompany | 查询工程与单位/人员关系',
  post: 'POST /regions + body',
  put_1: 'POST /regions/{id}/put + body',
  patch: 'POST /regions/{id}/patch + body',
  _delete: 'POST /regions/{id}/delete',
  batchs: 'POST /regions/{id}/batchs/put + body',
  copys: 'POST /regions/{id}/copys/put?oldId',
  contentQuote: 'POST /regions/contentQuote/put?fromRegionId&toRegionId',
  queryEx: 'GET /regions/extend?parentId&regionType&key&status&fields',
  getRegionAll: 'GET /regions/GetRegionAll?Id&RegionType&name',
  regionExtendsGet: 'GET /regions/{id}/extends',
  regionExtendsPatch: 'POST /regions/{id}/extends/patch + body',
  regionExtendsDelete: 'POST /regions/{id}/extends/delete',
  queryProjectsExtends: 'GET /regions/projectsExtends?regionId',
  putProjectsExtends: 'POST /regions/{id}/projectsExtends/put + body',
  deleteProjectsExtends: 'POST /regions/{regionId}/projectsExtends/{id}/delete',
  projectsPost: 'POST /projects + body',
  projectsPut: 'POST /projects/{id}/put + body',
  projectsDelete: 'POST /projects/{id}/delete',
  getIdBySourceId: 'GET /projects/getIdBySourceId?sourceId',
  getProjectBySourceId: 'GET /projects/getProjectBySourceId?sourceId',
  syncsowle: 'GET /projects/syncsowle',
  projectCompanyPatch: 'POST /projects/{engineeringId}/ProjectCompany + body',
  projectCompanyDelete: 'POST /projects/{engineeringId}/projectsGetgrade/{id}',
  regionUnitMemberQuery: 'GET /projects/{engineeringId}/RegionUnitMember',
  queryByProIdAndEngId: 'GET /projects/TestingOrg/{projectId}?engineeringId',
  put: 'POST /projects/TestingOrg/{projectId}/put?engineeringId + body',
  partners: 'GET /regions/{regionId}/partners?key&type&fields | 查询区域合作伙伴信息',
  partnerDividesMembers: 'GET /regions/{regionId}/partners/{partnerId}/divides/members | 获取区域合作伙伴的人员分工信息',
  members: 'GET /regions/{regionId}/partners/{partnerId}/members?flags&type | 检查区域负责人员',
  constructionGet: 'GET /regions/{regionId}/partners/construction?fields | 获取分期下的团队以及分工',
  unitDivisionGet: 'GET /regions/{regionId}/partners/unitDivision?fields | 获取分期下施工单位所负责的区域',
  sections: 'GET /regions/{regionId}/sections?type&fields | 查询标段或批次信息',
  partnerDivides: 'GET /regions/{regionId}/partners/{partnerId}/divides | 查询某合作伙伴的分工信息',
  queryRegionProfessionsDivide: 'GET /regions/{regionId}/partners/professions?bid&divideId&divideType&type | 获取区域与专业分工关系',
  queryUnit: 'GET /regions/{regionId}/partners/unit?type&fields | 获取所有施工单位',
  partnersGet: 'GET /regions/{regionId}/partners/{id}',
  partnersPost: 'POST /regions/{regionId}/partners + body',
  partnersPatch: 'POST /regions/{regionId}/partners/{id}/patch + body <- {enterpriseId} {id} {regionId} body',
  partnersDelete: 'POST /regions/{regionId}/partners/{id}/delete <- {enterpriseId} {id} {regionId}',
  contactExists: 'GET /regions/{regionId}/partners/{id}/exists?contractId <- {enterpriseId} {id} {regionId} contractId',
  importEnterprise: 'POST /regions/{regionId}/partners/importEnterprise?sourceId&type',
  importMembers: 'POST /regions/{regionId}/partners/importMembers + body',
  putUnit: 'POST /regions/{regionId}/partners/unit/put + body',
  repairUnit: 'POST /regions/{regionId}/partners/repairUnit/put',
  divides: 'GET /regions/{id}/divides',
  dividesBatchs: 'POST /regions/{id}/divides/batchs/put?partnerId + body',
  dividesDelete: 'POST /regions/{regionId}/partners/{partnerId}/divides/delete?divideId&divideType',
  partnerDividesBatchs: 'POST /regions/{regionId}/partners/{partnerId}/divides/batchs/put + body',
  partnerDividesTeams: 'GET /regions/{regionId}/partners/{partnerId}/divides/teams',
  regionProfessionsDividePatch: 'POST /regions/{regionId}/partners/{bid}/professions/{divideId}/{divideType}/patch + body',
  targetDivideQuery: 'GET /regions/{regionId}/partners/{partnerId}/specialDivides?libraryId&targetId',
  targetDividePatch: 'POST /regions/{regionId}/partners/{partnerId}/specialDivides/{id}/patch?divideType + body',
  teamDivides: 'GET /regions/{regionId}/partners/{partnerId}/teams/{teamId}/divides',
  teamDividesPatchs: 'POST /regions/{regionId}/partners/{partnerId}/teams/{teamId}/divides/batchs/put + body',
  memberDivides: 'GET /regions/{regionId}/partners/{partnerId}/members/{memberId}/divides',
  memberDivideBatchs: 'POST /regions/{regionId}/partners/{partnerId}/members/{memberId}/divides/batchs/put + body <- {enterpriseId} {memberId} {regionId} {partnerId} body',
  membersPost: 'POST /regions/{regionId}/partners/{partnerId}/members?flags + body <- {enterpriseId} {regionId} {partnerId} body flags',
  membersBatchs: 'POST /regions/{regionId}/partners/{partnerId}/members/batchs/put?flags + body <- {enterpriseId} {regionId} {partnerId} body flags',
  membersDelete: 'POST /regions/{regionId}/partners/{partnerId}/members/{id}/delete?flags',
  regionMembersInfoPatch: 'POST /regions/{regionId}/partners/{partnerId}/members/{id}/patch?regionMemberType + body <- {enterpriseId} {id} {regionId} {partnerId} regionMemberType body',
  sectionsPost: 'POST /regions/{regionId}/sections + body',
  sectionsPut: 'POST /regions/{regionId}/sections/{id}/put + body',
  sectionsPatch: 'POST /regions/{regionId}/sections/{id}/patch + body <- {enterpriseId} {id} {regionId} body',
  sectionsDelete: 'POST /regions/{regionId}/sections/{id}/delete',
  darwings: 'GET /regions/{regionId}/darwings?regionType&drawingTypeId | 查询区域关联图纸信息',
  layoutDrawings: 'GET /layout/drawings?regionId&drawingType&houseId&drawingId | 查询区域关联图纸信息',
  regionAndLayoutQuery: 'GET /layout/regionAndLayout/{regionId} | 查询区域户型关联信息',
  realSceneGet: 'GET /project/realScene?regionId | 查询形象进度记录',
  drawingsBatchs: 'POST /regions/{regionId}/darwings/batchs/put + body',
  darwingManageQuery: 'GET /regions/{regionId}/darwings/manage?drawingType',
  darwingManagePost: 'POST /regions/{regionId}/darwings/manage + body',
  darwingManagePut: 'POST /regions/{regionId}/darwings/manage/{id}/put + body',
  darwingManageDelete: 'POST /regions/{regionId}/darwings/manage/{id}/delete',
  darwingManagePatch: 'POST /regions/{regionId}/darwings/manage/order/{id}/old/{oldOrderNo}/new/{newOrderNo}/patch',
  layoutQuery: 'GET /layout?regionId&drawingId',
  layoutGet: 'GET /layout/{id}',
  layoutPost: 'POST /layout + body',
  layoutPut: 'POST /layout/{id}/put + body',
  layoutPatch: 'POST /layout/{id}/patch + body',
  layoutDelete: 'POST /layout/{id}/delete',
  layoutAction: 'POST /layout/Action/put + body',
  layoutDrawingAction: 'POST /layout/drawings/Action/put + body',
  layoutDrawingQuery: 'GET /layout/layoutDrawing?regionId&fields',
  layoutDrawingsBatchs: 'POST /layout/{id}/drawings/put + body',
  layoutDrawingsDelete: 'POST /layout/drawings/{id}/delete',
  regionAndLayoutBatchs: 'POST /layout/regionAndLayout/{id}/put + body',
  storeyCountQuery: 'GET /layout/drawings/storeyCount?number&regionId',
  projectDepartments: 'GET /projectDepartments',
  projectDepartmentsPost: 'POST /projectDepartments + body',
  projectDepartmentsPut: 'POST /projectDepartments/{id}/put + body',
  projectDepartmentsDelete: 'POST /projectDepartments/{id}/delete',
  projectProgressRecord: 'GET /projectProgress/projectProgressRecord?stageId&type',
  projectProgressPatch: 'POST /projectProgress/buildingId/{buildingId}/procedureId/{procedureId}/patch + body',
  progressDel: 'POST /projectProgress/delete + body',
  realScenePut: 'POST /project/realScene/put?regionId + body',
  queryRegionLibrary: 'GET /regions/{regionId}/libraries?libraryId&batchType | 查询项目启用的分项',
}).answering<{
  query: Region[];
  get: Region;
  problemNum: ProblemCount[];
  projects: Project[];
  projectsGet: Project;
  projectCompanyQuery: ProjectCompany[];
  partners: PartnerUnit[];
  partnerDividesMembers: PartnerMember[];
  members: PartnerMember[];
  constructionGet: TeamDivision[];
  unitDivisionGet: UnitDivision[];
  sections: Section[];
  partnerDivides: RegionDivision[];
  queryRegionProfessionsDivide: ProfessionDivision[];
  queryUnit: PartnerUnit[];
  darwings: RegionDrawing[];
  layoutDrawings: LayoutDrawing[];
  regionAndLayoutQuery: RegionLayout[];
  realSceneGet: SceneRecord[];
  queryRegionLibrary: unknown[];
}>() {}
