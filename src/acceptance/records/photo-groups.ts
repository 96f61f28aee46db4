import type { AcceptanceMatter } from '@app/api/v2/checks/acceptance-batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';

/** The developer's region and group. */
export const UPPER_LEVELS = 64;

/** The developer's project and company count as 8, his region and group as 64. */
export function foldRole(roleType: number): number {
  if ([8, 16, 32].includes(roleType)) return EnterpriseType.Developer;
  return [64, 128].includes(roleType) ? UPPER_LEVELS : roleType;
}

/** Some servers send only the kind of enterprise. */
export const roleOf = ({ roleType, enterpriseType }: AcceptanceMatter) => Number(roleType ?? enterpriseType);

/** Who has checked for the developer. */
export const developerLevel = (matter: AcceptanceMatter): string =>
  ({ 32: '公司', 64: '区域', 128: '集团' })[roleOf(matter)] ?? '项目部';

/**
 * How the groups begin in which a check keeps its photos of one thing: of the matter itself, or of a target. The panels
 * differ in the digit by which they name a role.
 */
export function photoGroups(batchId: string, matter: AcceptanceMatter, ownerId = matter.id): string[] {
  const role = roleOf(matter);
  const digits = [Number(matter.enterpriseType ?? role), Math.min(role, EnterpriseType.Developer), foldRole(role)];
  return [...new Set(digits)].map((digit) => `biz16384-att-${batchId}-${digit}-${ownerId}`);
}
