/*
 * Gathers the gallery entries of the progress pages: those of the project and scene galleries,
 * then two mosaic reports and two process pickers whose params are fetched through the API. The
 * params functions call inject, so they have to be run in an injection context.
 */
import { inject } from '@angular/core';
import { map, switchMap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE } from '@app/api/v2/checks/library.model';
import { LocalHome } from '@app/core/local/local-home';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import projects from './project/project.gallery';
import scenes from './scene/scene.gallery';

const categories = () =>
  inject(Api).libraries.categories(Velmor.enterpriseId, BatchType.ProcedureAcceptance, null, 'libraries', IN_USE);

/** The third building, for a user who has chosen processes of the structure before. */
function building() {
  // Both services are injected before the stream starts, since its callbacks run later, without an
  // injection context.
  const { procedure, enterpriseId } = new LocalHome(inject(Api), inject(AuthService));
  // Takes up to three processes from the second category and emits the building only after
  // addOrUpdate has answered.
  return categories().pipe(
    map(([, structure]) => structure.children.flatMap(({ libraries }) => libraries ?? []).slice(0, 3)),
    switchMap((data) => procedure.addOrUpdate({ id: enterpriseId, data })),
    map(() => ({ data: { bid: 'STUVK01001000010000100003', name: '3#楼' } })),
  );
}

export default [
  ...projects,
  ...scenes,
  entry({ name: 'mosaic-report', page: () => import('./mosaic/progress-mosaic-report.page'), params: building }),
  entry({ name: 'mosaic-client', page: () => import('./mosaic/jx-mosaic-report.page'), params: building }),
  entry({
    name: 'process-filter',
    page: () => import('./mosaic/process-filter.page'),
    params: () => categories().pipe(map((list) => ({ list }))),
  }),
  entry({
    name: 'process-select',
    page: () => import('./mosaic/process-select.page'),
    // Needs a first category with at least one child, whose libraries become the selection.
    params: () => categories().pipe(map((list) => ({ title: '选择工序', list, sel: list[0].children[0].libraries }))),
  }),
];
