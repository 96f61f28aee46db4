import { map, of, switchMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Velmor } from '@app/core/velmor';

/** A company with its projects, or a project. */
export interface ProjectNode {
  id: string;
  name: string;
  regionType?: number;
  children?: ProjectNode[];
}

export interface ProjectChoice {
  /** Unset while the user has chosen nothing. */
  projForm?: ProjectNode[];
}

/** The developer's companies, each with those of the projects that lie below it. */
export function companyProjects(
  api: Pick<Api, 'enterprises'>,
  projectsOf: (enterpriseId: string) => Observable<ProjectNode[]>,
): Observable<ProjectNode[]> {
  return api.enterprises.query(Velmor.enterpriseId, null, null, false, EnterpriseType.Developer, false).pipe(
    switchMap((enterprises) => {
      const first = enterprises?.[0];
      if (!first) return of([]);
      return projectsOf(first.parentId || first.id).pipe(
        map((projects) =>
          (first.children ?? []).map((company) => ({
            ...company,
            children: (projects || []).filter(({ id }) => id.startsWith(company.id)),
          })),
        ),
      );
    }),
  );
}
