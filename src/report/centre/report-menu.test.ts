/*
 * Runs the real menu through `readerOf` and `menuFor` and compares the texts that remain. The
 * cases cover the role masks of the self-inspections and the two tenant flags. `Velmor.config` is
 * shared state that `readerOf` reads, so it is set up anew before each case.
 */
import { AppConfig } from '@app/core/app-config';
import type { SignedInUser } from '@app/core/user/signed-in-user.model';
import { Velmor } from '@app/core/velmor';
import { readerOf } from './reader';
import { menuFor } from './report-entry';
import { reportMenu } from './report-menu';

/**
 * Fifteen characters, the length to which `readerOf` cuts a region id before it looks it up among
 * the projects.
 */
const PROJECT = 'ABCDE0100100007';

const user = (id: number, partyId: string, ...regionIds: string[]) =>
  ({ id, enterprise: { partyId, regions: regionIds.map((id) => ({ id })) } }) as unknown as SignedInUser;

/**
 * Titles come before the texts of their group, so an expected list also shows whether the group
 * itself survived.
 */
const texts = (reader: ReturnType<typeof readerOf>) =>
  menuFor(reader, reportMenu).flatMap(({ title, entries }) => [title, ...entries.map(({ text }) => text)]);

beforeEach(() => {
  Velmor.config = new AppConfig();
  Velmor.config.set({
    'tenant:excp:partyId': 'APART',
    'tenant:excp:projectIds': [PROJECT],
    'tenant:dangersource:regionPrefix': PROJECT,
  });
});

it.each([
  [1, ['安全自检', '安全纠察记录表']],
  [2, ['安全自检', '安全纠察记录表', '安全巡查记录表']],
  [128, ['安全自检', '安全纠察记录表', '安全巡查记录表']],
  [4, []],
])('offers role type %s the self-inspections %j', (roleType, offered) => {
  // Role type 4 is in none of the masks: all entries of the group drop out, and `menuFor` then
  // drops the title too, which leaves []. The pattern doesn't match 安全巡检记录表, which is offered to
  // everybody.
  const all = texts(readerOf(user(7, 'OTHER'), roleType));
  expect(all.filter((text) => /^安全(自检|纠察|巡查)/.test(text))).toEqual(offered);
});

// The stage id has 20 characters and its first 15 equal `PROJECT`, so it counts as part of the
// project. The company id is cut to 10 characters and can't equal a project id. The administrator
// has no regions and still sees the patrols.
it.each([
  ['nobody', undefined, false, false],
  ['the administrator', user(1, 'OTHER'), false, true],
  ['the district', user(7, 'APART'), true, false],
  ['a stage of the project', user(7, 'OTHER', `${PROJECT}00001`), true, true],
  ['the company above it', user(7, 'OTHER', PROJECT.slice(0, 10)), false, false],
])('tells the tenant flags of %s', (_, one, isExcp, isShowDangerSource) => {
  const reader = readerOf(one, 2);
  expect(reader).toMatchObject({ isExcp, isShowDangerSource });
  expect(texts(reader).includes('固定巡查记录表')).toBe(isShowDangerSource);
});
