import { client } from '../../client';
import type {
  ContractBrand,
  ContractModel,
  DeliveryNoteLine,
  MaterialAcceptanceRecord,
  MaterialApprovalRecord,
  MaterialBatchDetail,
  MaterialCategory,
  MaterialReportRow,
} from './material.model';

export class MaterialApi extends client('MaterialApi', '/api/v2/enterprise', {
  categorys: 'GET /{enterpriseId}/material/category?fields | 查询材料分类以及材料数据',
  contractModelQuery:
    'GET /{enterpriseId}/material/contractModel?ContractId&Id&RegionId&Fields&PurchaseType&Skip&Limit | 获取合同下的样板信息',
  managementQuery: 'GET /{enterpriseId}/material/management?regionId&materialId | 材料管理查询',
  queryInvoice: 'GET /material/invoice/{invoiceId} | 根据发货单Id查询发货单数据',
  categorysPost: 'POST /{enterpriseId}/material/categorys + body',
  categorysGet: 'GET /{enterpriseId}/material/categorys/{id}',
  categorysPatch: 'POST /{enterpriseId}/material/categorys/{id}/patch + body',
  categorysDel: 'POST /{enterpriseId}/material/categorys/{id}/delete',
  materialPost: 'POST /{enterpriseId}/material + body',
  materialsGet: 'GET /{enterpriseId}/material/{id}?fields',
  materialPatch: 'POST /{enterpriseId}/material/{id}/patch + body',
  materialsDel: 'POST /{enterpriseId}/material/{id}/delete',
  materialDropDown: 'GET /{enterpriseId}/material/materialDropDown?parentId',
  queryMaterialQuantity: 'GET /{enterpriseId}/material/quantity',
  patchMaterial: 'POST /{enterpriseId}/material/patchMaterial/patch + body',
  brandQuery: 'GET /{enterpriseId}/material/brandQuery?skip&limit',
  brandlPost: 'POST /{enterpriseId}/material/brandlPost + body',
  brandGet: 'GET /{enterpriseId}/material/{id}/brandGet',
  brandPatch: 'POST /{enterpriseId}/material/{id}/brandPatch/patch + body',
  brandDel: 'POST /{enterpriseId}/material/{id}/brandDel/delete',
  targetQuery: 'GET /{enterpriseId}/material/target',
  targetPatch: 'POST /{enterpriseId}/material/target/{id}/patch + body',
  targetDel: 'POST /{enterpriseId}/material/target/{id}/delete',
  members: 'GET /{enterpriseId}/material/members',
  managementPost: 'POST /{enterpriseId}/material/management + body',
  managementGet: 'GET /{enterpriseId}/material/{id}/management?regionId',
  managementPatch: 'POST /{enterpriseId}/material/{id}/management/patch + body',
  managementDel: 'POST /{enterpriseId}/material/{id}/management/delete',
  contractQuery: 'GET /{enterpriseId}/material/contract?RegionId&Skip&Limit',
  contractPost: 'POST /{enterpriseId}/material/contract + body',
  contractGet: 'GET /{enterpriseId}/material/{id}/contract',
  contractPut: 'POST /{enterpriseId}/material/{id}/contract/put + body',
  contractDel: 'POST /{enterpriseId}/material/{id}/contract/delete',
  contractUpload: 'POST /{enterpriseId}/material/contractUpload/put + body',
  queryContractListHarrowby: 'GET /{enterpriseId}/material/contractList?regionId&materialId',
  exportContractList: 'GET /{enterpriseId}/material/ExportContractList?fileDownloadName&regionId&materialId',
  contractModelPost: 'POST /{enterpriseId}/material/contractModel + body',
  contractModelGet: 'GET /{enterpriseId}/material/{id}/contractModel',
  contractModelPut: 'POST /{enterpriseId}/material/{id}/contractModel/put + body',
  contractModelDel: 'POST /{enterpriseId}/material/{id}/contractModel/delete',
  templateupload: 'POST /{enterpriseId}/material/contractModelUpload/put + body',
  queryMaterialAcceptanceBatch:
    'GET /{enterpriseId}/material/materialAcceptanceBatch?RegionId&Status&Fields&RoleType&Type | 下载材料验收批',
  materialAcceptanceBatchUpload:
    'POST /{enterpriseId}/material/materialAcceptanceBatchUpload/patch + body | 上传材料验收批',
  getMaterialAcceptanceBatch: 'GET /{enterpriseId}/material/materialAcceptanceBatch/{id} | 获取单个材料验收批数据',
  getMaterialAcceptanceBatchDetails:
    'GET /{enterpriseId}/material/materialAcceptanceBatch/{batchId}/details | 根据批次Id查询详情数据',
  queryMaterialBatchApprovalRecord:
    'GET /{enterpriseId}/material/materialBatchApprovalRecord?RegionId&Action&Skip&Limit&MaterialType | 查询审核列表数据',
  getMaterialAcceptanceBatchDeta: 'GET /{enterpriseId}/material/materialAcceptanceBatchDeta/{id}',
  materialAcceptanceBatchDel: 'POST /{enterpriseId}/material/materialAcceptanceBatch/{id}/delete',
  postmaterialBatchsApproval: 'POST /{enterpriseId}/material/{batchId}/materialBatchsApproval + body',
  acceptancePatch: 'POST /{enterpriseId}/material/acceptance/patch + body',
  acceptanceDel: 'POST /{enterpriseId}/material/acceptanceDel/delete?id',
  acceptanceDeleteDetails: 'POST /{enterpriseId}/material/acceptanceDeleteDetails/delete?Id',
  acceptanceDownload: 'GET /{enterpriseId}/material/acceptanceDownload?regionId&fields&status&memberId',
  recordsQuery:
    'GET /{enterpriseId}/material/records?Id&MaterialId&RegionId&UnitId&ApproachDate1&ApproachDate2&CheckMenber&CheckType&IsPartyAIn&Status&fields&Skip&Limit',
  recordsQueryById: 'GET /{enterpriseId}/material/records/{id}?fields',
  querySampling: 'GET /{enterpriseId}/material/sampling?confirmStatus&fields',
  putSampling: 'POST /{enterpriseId}/material/{id}/sampling/put + body',
  queryAcceptanceDownloadMark: 'GET /{enterpriseId}/material/mark',
  materialAcceptanceDetailsExport: 'POST /{enterpriseId}/material/materialAcceptanceDetailsExport?Id&FileType',
  materialDetailsExportold: 'GET /{enterpriseId}/material/materialDetailsExportold?Id&FileType',
  queryAcceptanceStatistics: 'GET /{enterpriseId}/material/acceptanceStatistics?fromDate&toDate',
  queryAcceptanceStatisticsSupplier:
    'GET /{enterpriseId}/material/acceptanceStatisticsSupplier?RegionIds&MaterialIds&FromDate&ToDate&Type',
  materialAcceptanceStatisticsV2:
    'GET /{enterpriseId}/material/materialAcceptanceStatisticsV2?RegionIds&FromDate&ToDate&Skip&Limit',
  materialAcceptanceV2:
    'GET /{enterpriseId}/material/materialAcceptanceV2?RegionIds&MaterialIds&CheckPerson&CheckType&FromDate&ToDate&Skip&Limit',
  queryMaterialAcceptanceBatchReport:
    'GET /{enterpriseId}/material/materialAcceptanceBatchReport?MaterialId&RegionId&FromDate&ToDate&Status&MemberId&Skip&Limit&Id&Type',
  queryMaterialAcceptanceForm: 'GET /{enterpriseId}/material/materialAcceptanceForm?type',
  queryMaterialAcceptanceLedger:
    'GET /{enterpriseId}/material/materialAcceptanceLedger?RegionId&MaterialId&UserId&FromDate&ToDate&Status&Skip&Limit',
  queryMaterialAcceptanceTotal:
    'GET /{enterpriseId}/material/materialAcceptanceTotal?RegionId&MaterialId&UserId&FromDate&ToDate&Status&Skip&Limit',
  reportQuery: 'GET /{enterpriseId}/material/reportQuery?Type&MaterialIds&EnterpriseIds&ProjectIds&Month&IsPartyAIn',
}).answering<{
  categorys: MaterialCategory[];
  contractModelQuery: { items: ContractModel[] };
  managementQuery: ContractBrand[];
  queryInvoice: DeliveryNoteLine[];
  queryMaterialAcceptanceBatch: MaterialAcceptanceRecord[];
  getMaterialAcceptanceBatch: MaterialAcceptanceRecord;
  getMaterialAcceptanceBatchDetails: MaterialBatchDetail[];
  queryMaterialBatchApprovalRecord: { items: MaterialApprovalRecord[] };
  queryMaterialAcceptanceBatchReport: { items: MaterialReportRow[]; totalNum?: number };
}>() {}
