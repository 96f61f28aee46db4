import { md5 } from '../secrets';
import { Table } from '../table';
import { sites, unitType, type SiteCode } from './organisation';

export interface Person {
  id: number;
  name: string;
  /** The end of the id of the unit that he works for, on each site. */
  unit: string;
  job: string;
  post: string;
  mobile: string;
  gender: number;
  userName?: string;
  password?: string;
}

const password = 'Gongdi2026';

/** Everybody on the sites; who has a user name can sign in. */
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
    person(1013, '马建华', '50002', '机电负责人', '项目经理'),
    person(1014, '何文静', '60001', '监理工程师', '专业监理工程师'),
    person(1015, '高志远', '60001', '监理员', '监理员'),
    person(1016, '林雪', '01001', '土建工程师', '土建工程师'),
    person(1017, '许国栋', '01001', '安全工程师', '安全工程师'),
  ]);

function person(id: number, name: string, unit: string, job: string, post: string, account: Partial<Person> = {}) {
  const gender = /[梅静雪]$/.test(name) ? 2 : 1;
  return { id, name, unit, job, post, mobile: `1380000${String(id).padStart(4, '0')}`, gender, ...account };
}

/** The same after a restart of the server, so that nobody has to sign in again; another one with a new password. */
export const tokenOf = ({ userName, password }: Person) => md5(`${userName}:${password}`);

/** His password is the one that he was given: six characters that end his user name. */
export const hasInitialPassword = ({ userName, password }: Person) =>
  password?.length === 6 && userName!.endsWith(password);

const types: Record<string, number> = {
  '50001': unitType.construction,
  '50002': unitType.construction,
  '60001': unitType.supervision,
  '70001': unitType.thirdParty,
};

/** A person as a member of his unit on one site. */
export const memberOf = (site: SiteCode, { id, name, unit, job, post, mobile }: Person) => ({
  id: `${site}-${id}`,
  accountNumber: String(id),
  name,
  displayName: name,
  job,
  jobNumber: post,
  phoneNumber: mobile,
  unitId: site + unit,
  type: types[unit] ?? unitType.developer,
});

/** The memberships that a user chooses from after signing in. */
export const membershipsOf = (person: Person) => sites.map(({ code }) => ({ code, member: memberOf(code, person) }));
