import { defer, forkJoin, map, of, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { PointPosition } from '@app/core/local/models/checks/local-values';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { placeOf } from '@app/map/raster/drawing-plane';
import { markedBatches, type MarkedBatch } from '../../points/marked-batches';
import type { PointMarker } from '../../points/point-marker.model';
import { toIMapMarker, type MarkerOrigin } from '../../points/to-map-marker';
import type { BatchSelection } from '../../select/batch-selection.model';

export interface LoadedDrawing {
  /** The address of its picture on the phone. */
  pic: string;
  uniqueId: string;
  /** The group under which the points that are placed on it are stored. */
  loGroupId: string;
  markers: PointMarker[];
  remoteValues: PointPosition[];
  /** Of a drawing that only leads to a check panel. */
  batches?: MarkedBatch[];
}

/** The drawing of a selection with all its markers; nothing when its picture is not on the phone. */
export function loadDrawing(
  local: LocalMeasure,
  { drawingId, event: { region, library, targets }, targetValues }: BatchSelection,
  centresShapes: boolean,
): Observable<LoadedDrawing | undefined> {
  if (!drawingId) return of(undefined);
  const { drawings, measureGeo, remoteGeo, localGeo, remoteValues } = local;
  const loGroupId = local.getLocalGeoGroup(region, library, targets, { drawingId }, 0);
  const presetGroup = `${local.getMeasureGeoGroup(region, library, targets[0], { drawingId })}-`;
  const isPresetFor = (id: string) => (point: DrawingGeometry) => !!point.group?.endsWith(`-${id}`);
  const isPreset = (point: DrawingGeometry) =>
    point.group?.startsWith(presetGroup) && targets.some(({ id }) => isPresetFor(id)(point));
  const isHere = ({ group }: DrawingGeometry) => group === loGroupId;
  const part = remoteValues.split ? buildingOf(region.id) : undefined;

  return forkJoin({
    file: drawings.files.get(drawingId),
    presets: measureGeo.findAll(isPreset),
    remote: remoteGeo.findAll(isHere),
    own: localGeo.findAll(isHere),
    values: remoteValues.findAll(({ regionId }) => regionId?.startsWith(region.id), true, part),
    batches: leadsToPanel(local) ? defer(() => markedBatches(local, { region, library })) : of(undefined),
  }).pipe(
    map(({ file, presets, remote, own, values, batches }) => {
      const pic = file?.uniqueId && drawings.files.toLocal(file);
      if (!pic) return undefined;
      const { uniqueId } = file;
      const sources: [DrawingGeometry[], MarkerOrigin][] = [
        ...targets.map(({ id }): [DrawingGeometry[], MarkerOrigin] => [
          presets.filter(isPresetFor(id)),
          { point: true, measure: true, targetId: id },
        ]),
        [own, {}],
        [remote, { point: true }],
        [placesOfValues(targetValues, [drawingId, uniqueId], { uniqueId, group: loGroupId }), {}],
      ];
      const markers = new Map<string, PointMarker>();
      for (const [records, origin] of sources) {
        for (const record of records) {
          if (!record.id || markers.has(record.id)) continue;
          // The shape of a part stands for that part; any other only marks a place.
          const isPart = record.id !== region.id && record.id.startsWith(region.id);
          const common = { ...origin, uniqueId, centresShapes };
          const marker = toIMapMarker(isPart ? { ...common, region } : common)(record);
          if (marker) markers.set(marker.id, marker);
        }
      }
      return { pic, uniqueId, loGroupId, markers: [...markers.values()], remoteValues: values, batches };
    }),
  );
}

/** The batches are kept by the panel of the mark that is tapped. */
const leadsToPanel = ({ config }: LocalMeasure) => !!config.map && !config.saveBatchsAndMatter && !config.checks;

/** Values can outlive their geometry, which an upload takes away while they are stashed. They still need a marker. */
function placesOfValues(
  targetValues: TargetValueRecord[],
  drawingIds: string[],
  common: Pick<DrawingGeometry, 'uniqueId' | 'group'>,
): DrawingGeometry[] {
  return targetValues
    .flatMap(({ values }) => values)
    .filter((point) => drawingIds.includes(point.drawingId!) && placeOf(point))
    .map(({ geomeryPointId: id, lat, lng, dataType }) => ({ ...common, id, dataType, geometry: `${lat},${lng}` }));
}
