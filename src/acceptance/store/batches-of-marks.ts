import { firstValueFrom as get, forkJoin } from 'rxjs';
import { buildingOf, stageOf } from '@app/api/region-ids';
import type { BatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';

/**
 * An earlier version took a mark on a drawing for a region of its own, which no other phone would find. Batches that
 * wait since then go to the region in which the mark lies, with the next number there.
 */
export async function returnToRegions(local: LocalMeasure): Promise<void> {
  const [marks, batches] = await get(
    forkJoin([forkJoin([local.localGeo.findAll(), local.remoteGeo.findAll()]), local.batchs.findAll()]),
  );
  for (const batch of batches) {
    // The shape of a part has the part's id.
    const isPart = batch.regionId.startsWith(stageOf(local.regionId));
    const mark = isPart ? undefined : marks.flat().find(({ id }) => id === batch.regionId);
    if (!mark) continue;
    const { regionId, drawingId } = await placeOf(local, mark);
    if (regionId) await moveTo(local, batch, mark, regionId, drawingId);
  }
}

/** Its region is that of other batches there, or that of the drawing. */
async function placeOf(local: LocalMeasure, { id, group }: DrawingGeometry) {
  const { matters, remoteValues, drawings } = local;
  const stage = stageOf(local.regionId);
  const lies = (point: { geomeryPointId?: string; regionId?: string }) =>
    point.geomeryPointId === id && !!point.regionId?.startsWith(stage);
  const own = (await get(matters.findAll())).flatMap((matter) => local.flatMatterChildCollection(matter).values);
  const other = own.find(lies) ?? (await get(remoteValues.findAll(lies)))[0];
  const drawing = await get(drawings.find(({ drawingId }) => group.includes(`--${drawingId}-`)));
  const ofDrawing = drawing?.regionId === stage ? undefined : drawing?.regionId;
  return { regionId: other?.regionId ?? ofDrawing, drawingId: drawing?.drawingId };
}

/** Whoever ends it in the middle finds the same number the next time. */
async function moveTo(
  local: LocalMeasure,
  batch: BatchRecord,
  mark: DrawingGeometry,
  regionId: string,
  drawingId?: string,
): Promise<void> {
  const { coreBatch, coreBatchStash, matters, batchs } = local;
  const [from, to] = [mark.id!, regionId].map(buildingOf);
  const moved = <Row>(row: Row): Row =>
    JSON.parse(JSON.stringify(row), (key, value) => (key === 'regionId' && value === mark.id ? regionId : value));

  const isHere = (one: { regionId: string; libraryId?: string }) =>
    one.regionId === regionId && one.libraryId === batch.libraryId;
  const known = (await get(forkJoin([coreBatch.findAll(isHere, false, to), coreBatchStash.findAll(isHere)]))).flat();
  const batchNo = known.find(({ id }) => id === batch.id)?.batchNo ?? local.nextBatchNo(known);
  const core = await get(coreBatch.get(batch.id, false, from));
  const others = <Row extends { id: string }>(rows: Row[]) => rows.filter(({ id }) => id !== batch.id);
  if (core) await get(coreBatch.local.edit((rows) => [...others(rows), { ...moved(core), batchNo }], to));

  const [lat, lng] = (mark.geometry ?? '').split(',');
  const placed = (matter: MatterRecord) => {
    const row = moved(matter);
    for (const point of local.flatMatterChildCollection(row).values)
      if (!point.lat) Object.assign(point, { lat, lng, geomeryPointId: mark.id, drawingId });
    return row;
  };
  await get(matters.local.edit((rows) => rows.map((row) => (row.batchId === batch.id ? placed(row) : row))));
  await get(batchs.local.edit((rows) => rows.map((row) => (row.id === batch.id ? { ...moved(row), batchNo } : row))));
  await get(coreBatch.local.edit(others, from));
}
