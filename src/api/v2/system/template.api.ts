/*
 * Declares the REST operations on an enterprise's templates, their Configure entries and their
 * templetAcceptance records as a table from which client() builds the class. An entry holds the
 * HTTP verb, the path below the base path, the query names after "?" and "+ body" where one is
 * sent. Updates and deletions are POST requests too, told apart by /put or /delete in the path.
 */
import { client } from '../../client';

export class TemplateApi extends client('TemplateApi', '/api/v2/enterprise/{enterpriseId}/template', {
  deleteTemplate: 'POST /{id}/delete',
  deleteTemplateConfigure: 'POST /{templateId}/Configure/{id}/delete',
  deleteTempletAcceptance: 'POST /{id}/templetAcceptance/delete',
  getTemplate: 'GET /{id}',
  getTemplateConfigure: 'GET /{id}/templetAcceptance',
  postTemplate: 'POST + body',
  postTempletAcceptance: 'POST /templetAcceptance + body',
  putTemplate: 'POST /{id}/put + body',
  putTemplateConfigure: 'POST /{templateId}/Configure/put + body',
  putTempletAcceptance: 'POST /{id}/templetAcceptance/put + body',
  queryTemplate: 'GET ?status',
  queryTemplateBatchs: 'GET /{id}/templateBatchs',
  queryTemplateConfigure: 'GET /{templateId}/Configure?isQueryAll',
  queryTempletAcceptance: 'GET /templetAcceptance?Approval&RegionId&TempletId&ApplicantId&FromDate&ToDate&FilterReviewer&Skip&Limit',
  queryTempletAcceptanceStatistics: 'GET /reports/templetAcceptanceStatistics?projectId&templetId&fromDate&toDate',
}) {}
