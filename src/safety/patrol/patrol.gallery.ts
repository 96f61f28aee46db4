/*
 * Builds the gallery entries of the patrol pages. The params of each entry start from one query
 * for fixed patrols, and the pages are imported only when asked for.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PatrolKind } from '@app/api/v2/safety/safety-patrol.model';
import { AuthService } from '@app/core/user/auth-service';
import { entry } from '@app/gallery/gallery-entry';
import { settings } from '@app/settings';

/** The oldest fixed patrol, of the site that patrols its hazards. */
function oldest() {
  const { tenant } = settings.hazardPatrol;
  inject(AuthService).changeEnterprise(tenant);
  return inject(Api)
    .safe.queryInspectionRecords(tenant, BatchType.HazardSource, null, 'main,details', 0, 100, PatrolKind.Fixed)
    .pipe(map(({ items }) => items.at(-1)!));
}

/**
 * The patrol itself is dropped here, but going through `oldest()` still switches the enterprise
 * before the page gets its flag.
 */
const table = (name: string, flag: number) =>
  entry({
    name,
    page: () => import('./security-record.component'),
    params: () => oldest().pipe(map(() => ({ flag }))),
  });

export default [
  table('patrol-fixed', PatrolKind.Fixed),
  table('patrol-dynamic', PatrolKind.Dynamic),
  entry({
    name: 'patrol-detail',
    page: () => import('./security-inspect-detail.component'),
    params: () => oldest().pipe(map((data) => ({ data }))),
  }),
  entry({
    name: 'patrol-log',
    // The log page takes the id of a problem, not of the patrol, so this entry needs a patrol with
    // at least one problem in `details`.
    page: () => import('./security-record-log.component'),
    params: () => oldest().pipe(map(({ details }) => ({ id: details![0].id }))),
  }),
];
