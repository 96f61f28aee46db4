import { client } from '../../client';

export class UserSginApi extends client('UserSginApi', '/api/v2/enterprise/{enterpriseId}/UserSgin', {
  post: 'POST /Post + body',
  getSignInfo: 'GET /GetSignInfo',
  getAllSignInfo: 'GET /GetAllSignInfo?ProjectId&SignUserID&SignName&SignTimeType&SignTimeSt&SignTimeEd&UserType&CreatorUserId&UserRole&UserCompanyId&RegionId&TimeSt1&TimeEd1&TimeSt2&TimeEd2&TimeSt3&TimeEd3',
  geSignInfoReport: 'GET /GeSignInfoReport?ProjectId&SignUserID&SignName&SignTimeType&SignTimeSt&SignTimeEd&UserType&CreatorUserId&UserRole&UserCompanyId&RegionId&TimeSt1&TimeEd1&TimeSt2&TimeEd2&TimeSt3&TimeEd3',
  getSignInfTagName: 'GET /GetSignInfTagName?ProjectId',
  getSignInfTagName_1: 'GET /SqlQuery',
}) {}
