import type { Feature } from 'geojson';
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import { readJson } from '@app/core/values/read-json';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';

/** The shape that a record holds as text; nothing when that can't be read. */
export function readFeature({ geometry }: Pick<DrawingGeometry, 'geometry'>): Feature | undefined {
  const feature = readJson(geometry);
  return feature?.geometry ? feature : undefined;
}

/** The group of a project's shapes, on its site map as on its drawings. */
export const projectGroup = (projectId: string) => `epc-project-${enterpriseOf(projectId)}-${projectId}`;

/** The outlines and cameras on a project's site map, each with an id that is its own among all projects. */
export function projectShapes(api: Api, projectId: string): Observable<Feature[]> {
  return api.drawings.query(Drawing.Sites, projectGroup(projectId)).pipe(
    map((records) =>
      records.flatMap((record) => {
        const feature = readFeature(record);
        const owner = record.group.split('-').at(-1);
        return feature ? [{ ...feature, id: `${owner}-${record.id}` }] : [];
      }),
    ),
  );
}
