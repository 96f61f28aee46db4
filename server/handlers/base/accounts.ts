/*
 * Answers the requests around a person's account: signing in, the profile, the site's parameters
 * and changes of password. Accounts are people with a user name, found by one shared lookup, and
 * each handler that needs one compares the password or the code itself before it goes on. A
 * successful sign-in returns the token by which `Call.authenticate` recognises the person in later
 * requests. Wrong input is answered in two ways, depending on the operation: with a refusal of
 * status 400, or with a normal answer whose `code` is 0.
 */
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Call } from '../../call';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import { passwordKeys, sign } from '../../secrets';
import { sites } from '../../site/base/organisation';
import { parameters } from '../../site/base/parameters';
import { membershipsOf, people, tokenOf } from '../../site/base/people';
import { projectsOf, regions } from '../../site/base/regions';
import { signedUrl } from '../../site/files';

/**
 * People without a user name are passed over even when the mobile number matches. Of several
 * matches the first counts; with none the result is undefined, which the callers have to check.
 */
const userNamed = ({ site }: Call, name?: string) =>
  site.get(people).all(({ userName, mobile }) => userName && (userName === name || mobile === name))[0];

/** Nobody sends text messages here: the code is the end of the phone's number. */
const messageCode = (phone: string) => phone.slice(-6);

export default answers({
  'security.validateCode': (values) => {
    if (values.sign !== sign(values.code ?? '')) throw new Refusal(400, '验证码错误');
    return true;
  },

  'security.token': (values, call) => {
    // The code is checked first, so a wrong one is refused before the user is looked up or the
    // password decrypted.
    if (values.sign !== sign(values.code ?? '')) throw new Refusal(400, '验证码错误');
    const user = userNamed(call, values.username);
    const password = call.site.get(passwordKeys).decrypt(values.password ?? '');
    // An unknown name and a wrong password give the same message, so the answer does not tell
    // which of them was wrong.
    if (!user || user.password !== password) throw new Refusal(400, '用户名或密码错误');
    return { access_token: tokenOf(user) };
  },

  'security.profile': (_, { site, user }) => ({
    id: user.id,
    userName: user.userName!,
    name: user.name,
    displayName: user.name,
    mobile: user.mobile,
    gender: 1,
    projects: [],
    enterprises: sites.flatMap(({ code }) => {
      const projects = projectsOf(site.get(regions), code);
      const places = projects.map(({ id, name }) => ({ id, name }));
      // Where the user has no membership, `flatMap` adds nothing. Where there is one, the
      // enterprise needs at least one project, since `places[0]` is read unchecked.
      return membershipsOf(code, user).map((one) => ({ ...one, mName: places[0].name, regions: places }));
    }),
  }),

  'security.parametersGet': (_, call) =>
    Object.entries(parameters(call)).map(([parameterName, value]) => ({
      parameterName,
      parameterValue: typeof value === 'string' ? value : JSON.stringify(value),
    })),

  'security.resetPassword': ({ body }, call) => {
    const { emailAddressOrMobileNo, oldPassword, newPassword } = body;
    const user = userNamed(call, emailAddressOrMobileNo);
    if (!user || user.password !== oldPassword) throw new Refusal(400, '原密码错误');
    user.password = newPassword;
    return true;
  },

  'security.sendMobileVerificationCode': ({ phone = '' }, call) =>
    userNamed(call, phone) ? { code: 1, message: '验证码已发送' } : { code: 0, message: '该手机号码未注册' },

  'security.checkVerificationCode': ({ phone = '', code, newPassword }, call) => {
    const user = userNamed(call, phone);
    if (!user || code !== messageCode(phone)) return { code: 0, message: '验证码错误' };
    // One operation serves two steps: without a new password it only confirms the code, with one
    // it also sets the password.
    if (newPassword) user.password = newPassword;
    return { code: 1, message: newPassword ? '密码已修改' : '验证通过' };
  },

  'security.partnerRegion': ({ EnterpriseId = '' }, { site }) =>
    projectsOf(site.get(regions), EnterpriseId)
      .filter(({ regionType }) => regionType === RegionType.Project)
      .map(({ sourceId }) => ({ regionSourceId: sourceId! })),

  'permission.queryUser': () => ({ app: { links: true } }),

  /** The workbench's link tiles: the picture is the first file of the group that `value` names. */
  'permission.queryResources': (_, { origin }) => [
    { name: '总平面图', value: 'webpage-initialization-site', group: 'app.links', remark: signedUrl(origin, 'site') },
  ],
});
