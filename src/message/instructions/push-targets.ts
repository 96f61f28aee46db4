/*
 * Fetches the members of the project's partner units with one request and groups them by unit type
 * for the member picker. The list of types drives both the request and the grouping, so a type
 * added there is covered in both.
 */
import { map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import type { MemberGroup, ProjectUnitType } from '@app/widgets/people/project-unit-type.model';

export const UNIT_TYPES: ProjectUnitType[] = [
  { label: '监理单位', value: 1, show: true },
  { label: '施工单位', value: 2, show: true },
  { label: '建设单位', value: 32768, show: true },
];

/**
 * Each value is a separate bit, so the types combine into one number: 1 | 2 | 32768 = 32771.
 */
const ALL_TYPES = UNIT_TYPES.reduce((bits, { value }) => bits | value, 0);

/** The people of the command centre's project, by the types of their units. */
export function loadPushTargets(api: Api): Observable<Record<number, MemberGroup>> {
  const projectId: string | undefined = Velmor.config.get('Command_Center');
  // With no project configured the result is an empty record and no request is made.
  if (!projectId) return of({});
  return api.regions.partners(projectId, projectId, '', ALL_TYPES, 'members;teams').pipe(
    map((partners) =>
      Object.fromEntries(
        UNIT_TYPES.map(({ value }) => {
          // Units of one type are merged into a single list, and a unit without members adds
          // nothing. A type with no unit still gets its group, with an empty list.
          const members = partners.filter(({ type }) => Number(type) === value).flatMap((unit) => unit.members ?? []);
          return [value, { enterprise: null, members, expand: true }];
        }),
      ),
    ),
  );
}
