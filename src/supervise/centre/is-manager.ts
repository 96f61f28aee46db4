import type { EngineeringPost } from '@app/api/v2/organisation/engineering.model';
import { settings } from '@app/settings';

const TITLES = ['项目经理', '项目总监', '项目负责人'];

/** Whether a user may start every kind of matter. A part of a title counts, such as "总监". */
export function isManager(posts: Pick<EngineeringPost, 'jobNumber'>[], mobile?: string): boolean {
  if (mobile && mobile === settings.approvalManager) return true;
  return posts.some(({ jobNumber }) => jobNumber && TITLES.some((title) => title.includes(jobNumber)));
}
