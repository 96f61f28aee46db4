import { client } from '../../client';
import type { AcceptanceBatch, MeasureReport } from './acceptance-batch.model';
import type { BatchTab, CheckedTarget, CoreBatchRecord, LibraryExtendForm, MeasuredPoint } from './batch.model';
import type { Pile } from './pile.model';
import type { ProblemResult, RectifyLogEntry } from './problem.model';

export class BatchsApi extends client('BatchsApi', '/api/v2/enterprise/{enterpriseId}/batch', {
  acceptanceBatchsQuery: 'GET /batchs?BatchType&RegionId&LibraryId&BId&From&To&Creatoruserid&RoleType&Skip&Limit&MySelf&HavSuper | 查询验收批',
  batchBatchs: 'POST /batchs/batchs/put?ownerType + body <- {enterpriseId} body ownerType | 创建验收批',
  batchsGet: 'GET /batchs/{id}?fields | 获取验收批详细信息',
  batchsQuery: 'GET /acceptanceBatchsQuery?regionId&libraryId&bId&type&fields | 查询区域下的验收批结果',
  procedureAcceptanceBatch: 'GET /procedureAcceptanceBatch?batchType&regionId&libraryid&chirdRegionIds | 获取验收批Id',
  batchTargetInfo: 'GET /Region/batchTargetInfo?batchType&roleType&regionId | 获取已验收的指标信息',
  measureReport: 'GET /Region/MeasureReport/{batchId}?regionId&libraryId | 获取验收批指标详细',
  batchMatterBatchs: 'POST /matters/batchs/put + body | 创建验收批事项',
  postMatterAndRegion: 'POST /postMatterAndRegion + body | 添加事项区域',
  targetValues: 'GET /targetValues?batchType&regionId&batchId&matterId&categoryId&partnerId&containChildRegion&libraryId | 查询指标值',
  libraryExtends: 'GET /libraryExtends?batchType&regionId&geomeryPointId | 查询分项扩展信息(表单数据)',
  queryLibraryWorkFlow: 'GET /libraryWorkFlow?batchType&fromLibraryId&nextLibraryId | 获取工作流数据',
  acceptanceBatchsExcel: 'GET /batchs/excel?FileName&BatchType&RegionId&LibraryId&BId&From&To&Creatoruserid&RoleType&Version',
  batchsDelete: 'POST /batchs/put + body',
  batchsGets: 'GET /batchs/list?id&fields',
  batchsDeleteV2: 'POST /batchsDeleteV2/delete?batchIds&roleType',
  deleteBatchByRole: 'POST /BatchByRole/delete?batchId&enterpriseType',
  batchRolesDelete: 'POST /{batchId}/roles/put + body',
  batchTargetDelete: 'POST /{batchId}/regions/{regionId}/targets/delete + body',
  targets: 'GET /{batchId}/targets',
  batchMatter: 'GET /batchMatter?batchType&regionId&isChildren',
  batchMatterBatchsOld: 'POST /matters/batchs_old/put + body',
  batchMatterLibraryBatchs: 'POST /{batchId}/matters/{matterId}/libraries/batchs/put?batchType&isMultipleAssessment + body <- {enterpriseId} {batchId} {matterId} body batchType isMultipleAssessment',
  batchMattersDelete: 'POST /matters/delete?isDeleteBatch + body <- {enterpriseId} body isDeleteBatch',
  getAsyncPostList: 'GET /matters/batchs/AsyncPostList',
  putAsyncPost: 'POST /matters/batchs/{id}/put + body',
  queryMatterAndRegion: 'GET /{matterId}/queryMatterAndRegion <- {matterId} {enterpriseId}',
  matterTargets: 'GET /matters/matterTargets?bid&batchType',
  queryTarget: 'GET /matters/queryTarget?bId&batchType&targetId',
  targetValue: 'GET /matters/targetValue?bId&batchType&targetId&regionId',
  deleteTargetValue: 'POST /targetValues/delete?ids',
  rlTargetValues: 'GET /rlTargetValues?batchType&regionId&containChildRegion&libraryId',
  postLibraryWorkFlow: 'POST /libraryWorkFlow + body',
  deleteLibraryWorkFlow: 'POST /libraryWorkFlow/delete?batchType&fromLibraryId&nextLibraryId',
  batchResults: 'GET /batchResults?type&closeStatus&result&rectifyStatus&regionType&fields&regionId&unitId | 获取验收批结果',
  batchResultsGet: 'GET /batchResults/{id} | 获取指定验收批结果',
  rectifyRecordsPost: 'POST /rectifyRecords + body | 验收批结果问题整改记录提交',
  queryCoreBatchsRectifyRecord: 'GET /coreBatchsRectifyRecord?resultId | 根据结果Id查询日志记录',
  batchResultsProblemOffByBid: 'GET /batchResultsProblemOffByBid?bid&closeStatus&result&rectifyStatus&regionType&fields&regionId&unitId',
  queryRegionBatchResult: 'GET /regionBatchResult/{bid}?bid&regionId',
  patchCoreBatchResultTargetValues: 'POST /coreBatchResultTargetValues/patch + body',
  rectifyRecordPush: 'POST /rectifyRecordPush + body',
  batchRecords: 'GET /BatchRecords?Id&RegionId&BatchId&TargetId&drawingId&ProfessionId&RecordType&TimeLimit&Status&DataType&EnterpriseId&AccountabilityUnitId',
  receivePushBatchData: 'POST /receivePushBatchData + body',
  retryAllDataAnalysis: 'GET /RetryAllDataAnalysis?errorCount',
  retryDataAnalysis: 'GET /RetryDataAnalysis?postId',
  assesmentScore: 'GET /matters/assesmentScore?bId&batchType',
  batchMatterBatchsAsAssessment: 'POST /matters/batchs/assessment/put + body',
  queryMatterAsAssessment: 'GET /queryMatterAsAssessment/{bid}?batchType',
  batchResultRegionByAssessment: 'GET /Region/ByAssessment/{assessmentId} <- {assessmentId} {enterpriseId}',
  setAssessmentFeedbackStatus: 'POST /SetAssessmentFeedbackStatus?bid&PartnerId&CategoryId&LibraryId&TargetId&ProblemItemId&OperateType',
  getMatterLibraryTargetProblemItem: 'GET /MatterLibraryTargetProblemItem?bid&categoryId&flags',
  postMatterLibraryTargetProblemItem: 'POST /MatterLibraryTargetProblemItem + body',
  deleteMatterLibraryTargetProblemItem: 'POST /MatterLibraryTargetProblemItem/delete?bid&MatterId&RegionId&TargetId&CategoryId&LibraryId&PartnerId&ProblemItemId&Rid',
  getMatterTargetProblemItemByBid: 'GET /MatterTargetProblemItem/{bid}?categoryId&ProblemLevel',
  houseArchivesAccountabilityUnit: 'GET /houseArchivesAccountabilityUnit?regionId',
  houseArchivesMeasureData: 'GET /houseArchivesMeasureData?regionId',
  houseArchivesMeasureDataQuery: 'GET /houseArchivesMeasureData/{regionId}/{batchType}?categoryId&roleType',
  houseArchivesMeasureRegionPointNum: 'GET /houseArchivesMeasureRegionPointNum?regionId&batchType',
  houseArchivesProcessDataQuery: 'GET /houseArchivesProcessData/{regionId}/{batchType}?libraryId',
  houseImagesZip: 'GET /houseImagesZip?regionId&drawingTypes',
  queryConcealedProgressOfImage: 'GET /concealedProgressOfImage?regionId',
  queryConcealedProgressOfImageDetail: 'GET /concealedProgressOfImageDetail?regionId&drawingTypeId',
  queryMaterialProgressOfImage: 'GET /materialProgressOfImage?regionId',
  processAcceptanceStatistics: 'GET /processAcceptanceStatistics?fromDate&toDate',
  getCoreBatchProcessAcceptance: 'GET /CoreBatchProcessAcceptance?batchType&regionIds&libraryIds&Skip&Limit&fromDate&toDate&creatorUserIds',
  getRegionPointInfo: 'GET /RegionPointInfo?batchType&regionId',
  queryPointCoordinates: 'GET /pointCoordinates?regionId&batchType&roleType',
}).answering<{
  acceptanceBatchsQuery: { items: AcceptanceBatch[]; total: number };
  batchsGet: AcceptanceBatch;
  batchsQuery: CoreBatchRecord[];
  procedureAcceptanceBatch: BatchTab[];
  batchTargetInfo: CheckedTarget[];
  measureReport: MeasureReport;
  targetValues: MeasuredPoint[];
  libraryExtends: LibraryExtendForm[];
  queryLibraryWorkFlow: Record<string, unknown>[];
  getRegionPointInfo: Pile[];
  batchResults: ProblemResult[];
  batchResultsGet: ProblemResult;
  queryCoreBatchsRectifyRecord: RectifyLogEntry[];
}>() {}
