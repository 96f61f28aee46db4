import { forkJoin, map, of, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { isChecked } from '../checks/batch/party-slots';
import { hasForm } from '../points/bind-lib-extend';
import type { PointMarker } from '../points/point-marker.model';
import { valuesOfGroup } from '../points/target-groups';
import { toIMapMarker } from '../points/to-map-marker';
import type { BatchSelection } from '../select/batch-selection.model';

export const DONE = '已完成';

/** The regions directly below one, out of a tree that may hold only some of the levels. */
export function regionsBelow(tree: Region[], regionId: string): Region[] {
  return tree.flatMap((node) => {
    if (regionId.startsWith(node.id)) return regionsBelow(node.children ?? [], regionId);
    return node.id.startsWith(regionId) ? node : [];
  });
}

/** By the first number in their names, so P2 comes before P10; else by name. */
export function compare(a: PointMarker, b: PointMarker): number {
  const [one, other] = [a, b].map(({ tag }) => tag.text ?? '');
  const [first, second] = [one, other].map((name) => /\d+/.exec(name)?.[0]);
  return first && second ? Number(first) - Number(second) : one.localeCompare(other, 'zh');
}

/**
 * A marker for each pile of the chosen region. A pile is done when the server has values for all of its targets; `begun`
 * are those of which it has anything.
 */
export function loadPiles(
  local: LocalMeasure,
  { event, drawingId, targetValues }: BatchSelection,
  region: Region,
  pilesOf: (tree: Region[]) => Region[],
): Observable<{ uniqueId: string; markers: PointMarker[]; begun: string[] }> {
  const { regions, drawings, remoteGeo, remoteValues, remoteLibraryExtend, coreBatch } = local;
  const part = ({ split }: { split: boolean }) => (split ? buildingOf(region.id) : undefined);
  const isInside = (id?: string | null) => id?.startsWith(region.id);
  return forkJoin({
    tree: regions.findAll(),
    file: drawingId ? drawings.files.get(drawingId) : of(undefined),
    shapes: remoteGeo.findAll(({ id }) => isInside(id)),
    values: remoteValues.findAll(({ geomeryPointId }) => isInside(geomeryPointId), true, part(remoteValues)),
    forms: remoteLibraryExtend.findAll(
      ({ geomeryPointId }) => isInside(geomeryPointId),
      true,
      part(remoteLibraryExtend),
    ),
    // What was accepted in a check panel names no point: it lies at the pile itself.
    batches: coreBatch.findAll(
      (batch) => isInside(batch.regionId) && batch.libraryId === event.library.id && isChecked(batch),
      true,
      buildingOf(region.id),
    ),
  }).pipe(
    map(({ tree, file, shapes, values, forms, batches }) => {
      const uniqueId = file?.uniqueId ?? '';
      const shapeOf = new Map(shapes.map(({ id, geometry }) => [id, geometry]));
      const groupOf = new Map(forms.map(({ geomeryPointId, aliasName }) => [geomeryPointId, aliasName]));
      const sent = new Set(values.map(({ geomeryPointId, targetId }) => `${geomeryPointId} ${targetId}`));

      const markers = pilesOf(tree).map((pile) => {
        const convert = toIMapMarker({ uniqueId, point: true, region: pile });
        const geo = { id: pile.id, uniqueId, group: '', geometry: '0,0', aliasName: pile.name, orderNo: pile.orderNo };
        const marker = convert({ ...geo, geometry: shapeOf.get(pile.id) ?? null }) ?? convert(geo)!;
        const group = groupOf.get(pile.id);
        const wanted = group ? valuesOfGroup(targetValues, event.targets, group) : targetValues;
        if (wanted.length && wanted.every(({ targetId }) => sent.has(`${pile.id} ${targetId}`))) marker.tag.tit = DONE;
        return marker;
      });
      const ofTargets = values.filter(({ targetId }) => event.targets.some(({ id }) => id === targetId));
      const known = hasForm(event.library) ? [...ofTargets, ...forms] : ofTargets;
      const begun = [
        ...known.flatMap(({ geomeryPointId }) => geomeryPointId ?? []),
        ...batches.map(({ regionId }) => regionId),
      ];
      return { uniqueId, markers: markers.sort(compare), begun };
    }),
  );
}
