import { concatMap, defer, map, of, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { Membership } from '@app/api/v2/accounts/user.model';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import type { AuthService } from '../user/auth-service';
import type { SignedInUser } from '../user/signed-in-user.model';
import { Velmor } from '../velmor';
import type { LocalMeasure } from './modules/local-measure';

/** The role of a construction enterprise that works on a region under another one. */
export const SUBCONTRACTOR = 5;

/** A developer's levels. */
const [PROJECT, COMPANY, REGION, GROUP, CITY] = [16, 32, 64, 128, 256];

/** In which role the user works on the regions of a package, and whether it is his turn there. */
export class RoleTypeService {
  users?: SignedInUser;
  roleType?: number;

  constructor(
    private readonly auth: Pick<AuthService, 'current'>,
    private readonly local: Pick<LocalMeasure, 'constructionUser' | 'coreBatch'>,
  ) {}

  /** The profile that `getUserRoleType` has read last. */
  current(): SignedInUser | undefined {
    return this.users;
  }

  getUserRoleType(): Observable<number> {
    return defer(() => {
      const user = this.auth.current()!;
      const { enterprise } = user;
      this.users = { ...user, enterprise: { ...enterprise, mid: enterprise.uid } };
      this.roleType = roleOf(enterprise);
      return of(this.roleType);
    });
  }

  /** The role on a region, or without one on any of the package. */
  getRoleType(regionId?: string | null): Observable<number> {
    return this.getUserRoleType().pipe(
      concatMap((role) => {
        if (role !== EnterpriseType.Construction) return of(role);
        const { id } = this.users!.enterprise;
        return this.local.constructionUser
          .find((unit) => unit.id.includes(id) && (!regionId || regionId.includes(unit.regionId ?? '')))
          .pipe(
            map((unit) => {
              const isUnder = unit && unit.partnerType !== PartnerType.Supervision && unit.accountabilityUnitId;
              Velmor.user!.roleType = isUnder ? SUBCONTRACTOR : null;
              return isUnder ? SUBCONTRACTOR : role;
            }),
          );
      }),
    );
  }

  /** Yields why the user may not accept the region for the library yet; an empty text when he may. */
  valid(regionId: string, libraryId: string): Observable<string> {
    return this.getRoleType(regionId).pipe(
      concatMap((role) => {
        if (role === SUBCONTRACTOR) return of('');
        const [party, date] = partyBefore(role);
        return this.local.coreBatch
          .findAll((batch) => batch.regionId === regionId && batch.libraryId === libraryId, true, buildingOf(regionId))
          .pipe(map((batches) => (batches.some((batch) => batch[date]) ? '' : `该部位${party}尚未验收`)));
      }),
    );
  }
}

function partyBefore(role: number): [party: string, date: keyof CoreBatchRecord] {
  if (role === EnterpriseType.Supervision) return ['总包', 'mainDate'];
  if (role === EnterpriseType.Construction) return ['分包', 'branchDate'];
  return ['监理', 'superDate'];
}

/** The levels of some developers follow from their site and from the bits of `role`. */
function roleOf({ type, id, role = 0 }: Membership): number {
  if (type !== EnterpriseType.Developer) return type;
  const site = Velmor.enterpriseId;
  if (id.length === 5) return GROUP;
  if (id.length === 7) return REGION;
  if (site === Velmor.config.get('role:bits:site')) return role & 2 || !(role & (16 | 512 | 1024)) ? COMPANY : PROJECT;
  if (id.length === 9) return COMPANY;
  if (role & 4) return PROJECT;
  return site === Velmor.config.get('role:city:site') ? CITY : COMPANY;
}
