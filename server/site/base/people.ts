import type { Membership } from '../../../src/api/v2/accounts/user.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import type { PartnerMember } from '../../../src/api/v2/organisation/partner.model';
import { md5 } from '../../secrets';
import { Table } from '../../table';
import { enterpriseTree, unitsOf } from './organisation';

export interface Person {
  id: number;
  name: string;
  /** The end of his unit's id; the owner's administrator has none. */
  unit: string;
  /** Another that he works for on the same site. */
  otherUnit?: string;
  job: string;
  /** His post's title. */
  jobNumber: string;
  mobile: string;
  userName?: string;
  password?: string;
}

const password = 'Gongdi2026';

/** Everybody on the sites. Who has a user name can sign in. */
export const people = () =>
  new Table<Person>([
    person(1, '系统管理员', '', '管理员', '', { userName: 'admin', password }),
    person(1001, '陈志强', '50001', '施工负责人', '项目经理', { userName: 'shigong', password }),
    person(1002, '李明远', '60001', '监理负责人', '项目总监', { userName: 'jianli', password }),
    person(1003, '周晓梅', '01001', '工程负责人', '项目负责人', { userName: 'jianshe', password }),
    person(1004, '郑浩然', '70001', '评估负责人', '评估组长', { userName: 'disanfang', password }),
    person(1005, '吴小军', '50001', '施工员', '施工员', { userName: 'site9123456', password: '123456' }),
    person(1011, '刘大伟', '50001', '质检员', '质量员'),
    person(1012, '孙立平', '50001', '安全员', '专职安全员'),
    person(1013, '马建华', '50002', '机电负责人', '项目经理', { userName: 'jidian', password, otherUnit: '50001' }),
    person(1014, '何文静', '60001', '监理工程师', '专业监理工程师'),
    person(1015, '高志远', '60001', '监理员', '监理员'),
    person(1016, '林雪', '01001', '土建工程师', '土建工程师'),
    person(1017, '许国栋', '01001', '安全工程师', '安全工程师'),
  ]);

const person = (
  id: number,
  name: string,
  unit: string,
  job: string,
  jobNumber: string,
  account: Pick<Person, 'userName' | 'password' | 'otherUnit'> = {},
): Person => ({ id, name, unit, job, jobNumber, mobile: `1380000${String(id).padStart(4, '0')}`, ...account });

/** The same after a restart of the server, so that nobody has to sign in again; another one with a new password. */
export const tokenOf = ({ userName, password }: Person) => md5(`${userName}:${password}`);

/** Whether his password is the one that he was given: the end of his user name. */
export const hasInitialPassword = ({ userName, password }: Person) =>
  password?.length === 6 && !!userName?.endsWith(password);

export const memberOf = (site: string, { id, name, mobile, job, jobNumber }: Person): PartnerMember => ({
  id: `${site}-${id}`,
  accountNumber: String(id),
  name,
  phoneNumber: mobile,
  job,
  jobNumber,
});

/** One place for each unit that he works for. */
export const membershipsOf = (site: string, person: Person): Membership[] =>
  [person.unit, person.otherUnit]
    .filter((unit) => unit !== undefined)
    .map((unit) => membershipOf(site, { ...person, unit }));

/** A person's place on one site. Whoever works for the owner belongs to the owner's group or to one of its levels. */
export function membershipOf(site: string, { id, unit }: Person): Membership {
  const own = unitsOf(site).find((one) => one.id === site + unit);
  const isOwner = !own || unit === '01001';
  return {
    id: own?.id ?? site,
    name: own?.name ?? enterpriseTree(site).name,
    mid: `${site}-${id}`,
    uid: `${site}-${id}`,
    type: isOwner ? EnterpriseType.Developer : own.type,
    partyId: site,
    role: own && isOwner ? 4 : 0,
    teamId: own ? `${own.id}-1` : '',
  };
}
