import { enterpriseOf } from '@app/api/region-ids';
import type { Navigator } from '@app/core/navigator';

/** The enterprise that a dashboard is about: a group, a region or a company. */
export interface DashboardEnterprise {
  id: string;
  aliasName: string;
  /** Its company. */
  cid?: string;
}

interface Named {
  id: string;
  name: string;
  aliasName?: string;
}

const COMPANY_ID = 10;
const PROJECT_ID = 15;

export function openProject(nav: Navigator, { id, name, aliasName }: Named): void {
  nav.push(() => import('@app/progress/project/project-buildings.page'), {
    project: { id, name: aliasName || name },
    type: 'list',
  });
}

/** What a search has found: an enterprise gets a dashboard of its own, a project shows its buildings. */
export function openFound(nav: Navigator, { id, name, aliasName }: Named): void {
  const item = { cid: enterpriseOf(id), aliasName: aliasName || name, id };
  if (id.length <= COMPANY_ID) nav.push(() => import('./quality-composite.page'), { item });
  else if (id.length <= PROJECT_ID) {
    const project = { ...item, name: item.aliasName };
    nav.push(() => import('@app/progress/project/project-buildings.page'), { project, type: 'list' });
  }
}
