import { client } from '../../client';
import type { FileRecord } from '../files/file.model';
import type { FaceProgress } from './progress.model';

export class ProgresApi extends client('ProgresApi', '/api/v2/enterprise/{enterpriseId}/projectProgress', {
  libraryProgressFileEpc: 'GET /LibraryProgressFileEpc?batchType&regionId&opinion&flags | 获取特定工序的图片信息',
  progressOfImageDetailEpc: 'GET /ProgressOfImageDetailEpc?batchType&regionId&libraryIds | 获取进度详细',
  enterSituationStatistics: 'GET /enterSituationStatistics?BatchType&StarDate&EndDate&RegionIds',
  enterSituationStatisticsDetail: 'GET /enterSituationStatisticsDetail?ProjectId&StarDate&EndDate&BatchType',
  procedureTeamAcceptance: 'GET /procedureTeamAcceptance?ProjectId&StarDate&EndDate&BatchType&CategoryId&LibraryId&DataType&DimensionType',
  fitRateByFiterP: 'GET /fitRateByFiterP?projIds&fromDate&toDate',
  grpFitRateByFiterM: 'GET /grpFitRateByFiterM?projIds&fromDate&toDate',
  progressOfImageEpc: 'GET /ProgressOfImageEpc?batchType&regionId',
  libraryProgressOfImageDetailEpc: 'GET /LibraryProgressOfImageDetailEpc?batchType&regionId',
  libraryProgressOfImageEPCRoad: 'GET /LibraryProgressOfImageEPCRoad?batchType&regionId&regionType',
  progressStatistics: 'GET /ProgressStatistics?projectids&libraryids&batchType',
  projectProgressReport: 'GET /projectProgressReport?date&projectId',
  projectProgressReportM: 'GET /projectProgressReportM?projectId&fromDate&toDate',
  projectProgressReportGroupM: 'GET /projectProgressReportGroupM?projectId&fromDate&toDate',
  reportGroup: 'GET /reportGroup?projectId&fromDate&toDate',
  reportGroup2: 'GET /reportGroup2?projectId&fromDate&toDate',
  reportGroupLine: 'GET /reportGroupLine?projectId&fromDate&toDate',
  reportGroupMLine: 'GET /reportGroupMLine?projectId&fromDate&toDate',
  reportP: 'GET /reportP?projectId&fromDate&toDate',
}).answering<{
  libraryProgressFileEpc: FileRecord[];
  progressOfImageDetailEpc: FaceProgress[];
}>() {}
