import { firstValueFrom, forkJoin, lastValueFrom } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import {
  PointResult,
  type CoreBatchRecord,
  type MatterRecord,
  type TargetValuePoint,
} from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import { FAILED, PARTIES, slotFields } from '../checks/batch/party-slots';
import { deleteUnusedGeometry } from '../editor/store-matter';

/*
 * In works without floors, such as a basement, a batch is begun at a mark on the drawing. It belongs to the region and
 * has its number there; where it lies is said by its points, which name the mark.
 */

type Choice = Pick<BatchSelectEvent, 'region' | 'library'>;

/** A batch as a drawing shows it: in the place of a point. */
export type MarkedBatch = Pick<TargetValuePoint, 'geomeryPointId' | 'result' | 'groupIndex'> &
  Partial<Pick<TargetValuePoint, 'targetId'>>;

/** All marks on drawings that the phone knows. */
export async function knownMarks({ localGeo, remoteGeo }: LocalMeasure): Promise<Set<DrawingGeometry['id']>> {
  const marks = await firstValueFrom(forkJoin([localGeo.findAll(), remoteGeo.findAll()]));
  return new Set(marks.flat().map(({ id }) => id));
}

/** The marks at which the batches of a choice lie, by the ids of the batches. */
export async function marksOfBatches(
  local: LocalMeasure,
  { region, library }: Choice,
): Promise<Map<string, Set<string>>> {
  const { remoteValues, matters, stashMatters } = local;
  const isHere = ({ regionId, libraryId }: { regionId: string; libraryId: string }) =>
    regionId === region.id && libraryId === library.id;
  const part = remoteValues.split ? buildingOf(region.id) : undefined;
  const ofRegion = ({ regionId }: MatterRecord) => regionId === region.id;
  const [sent, ...checks] = await firstValueFrom(
    forkJoin([remoteValues.findAll(isHere, true, part), matters.findAll(ofRegion), stashMatters.findAll(ofRegion)]),
  );
  const own = checks.flat().flatMap((matter) => local.flatMatterChildCollection(matter).values.filter(isHere));
  const known = await knownMarks(local);
  const marks = new Map<string, Set<string>>();
  for (const { batchId, geomeryPointId } of [...sent, ...own])
    if (batchId && known.has(geomeryPointId)) marks.set(batchId, (marks.get(batchId) ?? new Set()).add(geomeryPointId));
  return marks;
}

/** What a drawing shows that leads to the batches of its marks. */
export async function markedBatches(local: LocalMeasure, choice: Choice): Promise<MarkedBatch[]> {
  const marks = await marksOfBatches(local, choice);
  const isMarked = ({ id }: CoreBatchRecord) => marks.has(id);
  const [batches, stashed] = await firstValueFrom(
    forkJoin([
      local.coreBatch.findAll(isMarked, true, buildingOf(choice.region.id)),
      local.coreBatchStash.findAll(isMarked),
    ]),
  );
  const begun = stashed.filter(({ id }) => !batches.some((batch) => batch.id === id));
  return [...batches, ...begun].flatMap((batch) =>
    [...marks.get(batch.id)!].map((geomeryPointId) => ({
      geomeryPointId,
      result: resultOf(batch),
      groupIndex: batch.batchNo,
    })),
  );
}

/** The batches at a mark go with it. */
export async function moveBatches(
  { matters, stashMatters }: LocalMeasure,
  markId: string,
  from: [number, number],
  [lat, lng]: [number, number],
): Promise<void> {
  // Where a fault was marked it stays.
  const isAtMark = (point: TargetValuePoint) =>
    point.geomeryPointId === markId && Number(point.lat) === from[0] && Number(point.lng) === from[1];
  for (const table of [matters, stashMatters])
    await firstValueFrom(
      table.local.edit((rows) => {
        for (const { libraries } of rows)
          for (const { values } of libraries.flatMap(({ targets }) => targets))
            for (const point of values.filter(isAtMark)) Object.assign(point, { lat, lng });
        return rows;
      }),
    );
}

/** Takes a mark away at which no batch lies. */
export async function dropUnusedMark(local: LocalMeasure, choice: Choice, markId: string): Promise<void> {
  const marks = await marksOfBatches(local, choice);
  if ([...marks.values()].some((ids) => ids.has(markId))) return;
  await lastValueFrom(deleteUnusedGeometry(local, markId), { defaultValue: undefined });
}

/** Of the last check. */
function resultOf(batch: CoreBatchRecord): number {
  const dated = PARTIES.map(slotFields).filter(({ date }) => batch[date]);
  const last = dated.sort((one, other) => Date.parse(batch[one.date]!) - Date.parse(batch[other.date]!)).at(-1);
  if (!last) return 0;
  return String(batch[last.result]) === FAILED ? PointResult.Fail : PointResult.Pass;
}
