import { client } from '../../client';
import type { Parameter, PartnerRegion, TokenAnswer, UserProfile, VerificationAnswer } from './user.model';

export class SecurityApi extends client('SecurityApi', '/api/v2', {
  token: 'POST /token + form(username password grant_type code sign) | 用户登录',
  validateCode: 'GET /token/validateCode?code&sign | 用户验证码校验',
  profile: 'GET /users/profile?enterpriseId | 获取当前登录用户信息',
  parametersGet: 'GET /users/parameters?enterpriseId&Parameter | 获取配置',
  resetPassword: 'POST /users/resetPassword/patch + body | 重置密码',
  sendMobileVerificationCode: 'GET /users/sendMobileVerificationCode?phone | 发送手机验证码',
  checkVerificationCode: 'GET /users/checkVerificationCode?phone&code&newPassword | 校验短信验证码及重置密码',
  partnerRegion: 'GET /users/regions?EnterpriseId | 查询合作伙伴管理员相关的部位和企业信息',
  getToken: 'GET /token?token&proid&redirect',
  getTokenGet: 'GET /token/jumpTo?authorize&enterpriseId',
  jmpToken: 'GET /token/jump?ltpaToken&check',
  jmpTokenV3: 'GET /token/jumpV3?token',
  checkAndSetPassword: 'POST /users/checkAndSetPassword/put?enterpriseId&mobileNo&setCount',
  deletedMobileNo: 'POST /users/deleted/{mobileNo}',
  divideGet: 'GET /users/divide',
  editPassword: 'POST /users/{mobileNo}/editPassword/put?option',
  exists: 'GET /users/exists?key',
  parametersPut: 'POST /users/parameters/put + body',
  userInfo: 'GET /users/UserInfo',
}).answering<{
  token: TokenAnswer;
  profile: UserProfile;
  parametersGet: Parameter[] | null;
  sendMobileVerificationCode: VerificationAnswer;
  checkVerificationCode: VerificationAnswer;
  partnerRegion: PartnerRegion[];
}>() {}
