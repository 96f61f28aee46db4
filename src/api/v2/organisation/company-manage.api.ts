import { client } from '../../client';

export class CompanyManageApi extends client('CompanyManageApi', '', {
  deleteCompanyInfo: 'POST /api/v2/enterprise/{enterpriseId}/Company/{id}/delete',
  deleteCompanyRegion: 'POST /api/v2/enterprise/{enterpriseId}/Company/deleteCompanyRegion/{id}',
  deleteMemberBadRecord: 'POST /api/v2/enterprise/{enterpriseId}/Company/deleteMemberBadRecord/delete?id',
  deleteMemberTrain: 'POST /api/v2/enterprise/{enterpriseId}/Company/deleteMemberTrain/delete?id',
  deleteMemberWorkRecord: 'POST /api/v2/enterprise/{enterpriseId}/Company/deleteMemberWorkRecord/delete?id',
  postCompanyInfo: 'POST /api/v2/enterprise/{enterpriseId}/Company + body',
  postCompanyRegion: 'POST /api/v2/enterprise/{enterpriseId}/Company/postCompanyRegion + body',
  postMemberBadRecord: 'POST /api/v2/enterprise/{enterpriseId}/Company/postMemberBadRecord + body',
  postMemberTrain: 'POST /api/v2/enterprise/{enterpriseId}/Company/postMemberTrain + body',
  postMemberWorkRecord: 'POST /api/v2/enterprise/{enterpriseId}/Company/postMemberWorkRecord + body',
  queryCompanyInfo: 'GET /api/v2/enterprise/{enterpriseId}/Company?KeyInfo&CompanyId&MemberType&WorkType&Skip&Limit&Type&HasCertificateLevel',
  queryCompanyInfoById: 'GET /api/v2/enterprise/{enterpriseId}/Company/{id}',
  queryCompanyMember: 'GET /api/v2/enterprise/{enterpriseId}/Company/queryCompanyMember?KeyInfo&CompanyId&MemberType&WorkType&Skip&Limit&Type&HasCertificateLevel',
  queryCompanyRegion: 'GET /api/v2/enterprise/{enterpriseId}/Company/queryCompanyRegion?KeyInfo&CompanyId&MemberType&WorkType&Skip&Limit&Type&HasCertificateLevel',
  queryMemberBadRecord: 'GET /api/v2/enterprise/{enterpriseId}/Company/queryMemberBadRecord?KeyInfo&CompanyMemberId&Skip&Limit',
  queryMemberTrain: 'GET /api/v2/enterprise/{enterpriseId}/Company/queryMemberTrain?KeyInfo&CompanyMemberId&Skip&Limit',
  queryMemberWorkRecord: 'GET /api/v2/enterprise/{enterpriseId}/Company/queryMemberWorkRecord?KeyInfo&CompanyMemberId&Skip&Limit',
  deleteCompanyMaterial: 'POST /Material/{id}/delete?enterpriseId',
  postCompanyMaterial: 'POST /Material?enterpriseId + body',
  queryCompanyMaterial: 'GET /Material?enterpriseId&KeyInfo&CompanyId&MemberType&WorkType&Skip&Limit&Type&HasCertificateLevel',
}) {}
