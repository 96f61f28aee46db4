/*
 * Prepares the selection and the drawing data with which the editor samples open. `chooseTargets`
 * comes first: it finds the region, library and drawing, creates the records and stores the batch.
 * The other exported functions take its result, need a drawing in it, and fill the stores of
 * `local` with preset points, an area or a crowd of measured points.
 */
import { firstValueFrom } from 'rxjs';
import { PRESET_POINTS, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { DrawingTable } from '@app/core/local/models/drawings/drawing-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { BatchSelection } from '../select/batch-selection.model';

/**
 * Puts each parent before its children and finishes one branch before the next, so `find` meets
 * the rooms of floor 1 before floor 2.
 */
const flatten = (regions: Region[]): Region[] => regions.flatMap((one) => [one, ...flatten(one.children ?? [])]);

/** Chooses targets by their names, on the first region of a type; with what was recorded for them before. */
export async function chooseTargets(
  local: LocalMeasure,
  names: string[],
  type: number = RegionType.Floor,
): Promise<BatchSelection> {
  const region = flatten(await firstValueFrom(local.regions.findAll())).find(({ regionType }) => regionType === type)!;
  // The first name alone picks the library; a further name that this library lacks is dropped
  // without an error.
  const library = (await firstValueFrom(
    local.libraries.find((one) => one.targets.some(({ name }) => name === names[0])),
  ))!;
  // Keeps the library's order and not that of `names`, so `targets[0]` need not be the first name
  // asked for.
  const targets = library.targets.filter(({ name }) => names.includes(name));
  const drawing = DrawingTable.query(await firstValueFrom(local.drawings.findAll()), region);
  const batch = local.newBatch(region, library, targets, 2, null, 1);
  const fresh = local.newMatter(batch.id, region, library, targets, 2);
  // A stored matter with the same id wins over the new one and brings its earlier values; `fresh`
  // is made first to learn that id.
  const matter = (await firstValueFrom(local.matters.get(fresh.id))) ?? fresh;
  const entry = local.newLibraryValue(matter, region, library.id);
  const targetValues = targets.map(({ id }) => local.newTargetValue(entry, region, id));
  await firstValueFrom(local.batchs.addOrUpdate(batch));
  const event = { region, regionPath: [region], library, targets, drawing };
  return { event, drawingId: drawing?.drawingId, batch, matter, targetValues };
}

/**
 * One group for the whole selection, whereas preset points have a group for each target.
 */
function groupOf(local: LocalMeasure, { event: { region, library, targets, drawing } }: BatchSelection): string {
  return local.getLocalGeoGroup(region, library, targets, drawing!, 0);
}

/** Gives the drawing a name, two preset points and an area that the server knows. */
export async function addServerShapes(local: LocalMeasure, data: BatchSelection): Promise<void> {
  const { region, library, targets, drawing } = data.event;
  const uniqueId = drawing!.drawingId;
  const group = `${local.getMeasureGeoGroup(region, library, targets[0], drawing!)}-${drawing!.name}-${targets[0].id}`;
  // The last corner repeats the first, as GeoJSON requires of a closed ring.
  const ring = [[160, -140], [230, -140], [230, -190], [160, -190], [160, -140]]; // prettier-ignore
  const area = { type: 'Feature', geometry: { type: 'Polygon', coordinates: [ring], options: { progres: 85 } } };
  // `polygon` holds JSON text, and it is set in place on the drawing that the selection already
  // refers to.
  drawing!.polygon = JSON.stringify([{ type: 'marker', properties: { name: '东侧楼梯' }, coordinates: [-36, 180] }]);
  await firstValueFrom(
    local.measureGeo.append([
      { id: 'kitchen', uniqueId, group, geometry: '-75,45', aliasName: '厨房', extend: '2850' },
      { id: 'bedroom', uniqueId, group, geometry: '-75,205', aliasName: '主卧', extend: '2900' },
    ]),
  );
  const shape = { id: 'area', uniqueId, group: groupOf(local, data), geometry: JSON.stringify(area), aliasName: '2区' };
  await firstValueFrom(local.remoteGeo.addOrUpdate(shape));
}

/** Places two points for each target that is measured at preset points, with design values of its own. */
export async function addPresets(local: LocalMeasure, data: BatchSelection): Promise<void> {
  const { region, library, targets, drawing } = data.event;
  const uniqueId = drawing!.drawingId;
  // One row for each target that passes the filter below, so there may be at most two of them. The
  // second value of the second row, '1500', lands at '-100,180'.
  const designs = [
    ['2900', '2600'],
    ['900', '1500'],
  ];
  const points = targets
    .filter(({ options = 0 }) => options & PRESET_POINTS)
    .flatMap((target, row) =>
      designs[row].map((extend, column) => ({
        id: `${target.id}-${extend}`,
        uniqueId,
        group: `${local.getMeasureGeoGroup(region, library, target, drawing!)}-${drawing!.name}-${target.id}`,
        geometry: `${-60 - 40 * row},${50 + 130 * column}`,
        aliasName: extend,
        extend,
      })),
    );
  await firstValueFrom(local.measureGeo.append(points));
}

/** A drawing with 500 points and 20 items, so many of which are measured at each point; and 19 more such matters. */
export async function crowd(local: LocalMeasure, data: BatchSelection, itemsAtPoint: number): Promise<void> {
  const { region, library, targets } = data.event;
  const uniqueId = data.drawingId!;
  // Fills up to 20 items with made-up ids: 3 targets get 17 more.
  const more = Array.from({ length: 20 - targets.length }, (_, index) => ({ id: `${library.id}9${index}` }));
  const entry = local.newLibraryValue(data.matter, region, library.id);
  const items = [...targets, ...more].map(({ id }: Pick<LibraryTarget, 'id'>) =>
    local.newTargetValue(entry, region, id),
  );
  // Emptied so that `groupIndex` below counts from 1.
  for (const item of items) item.values = [];

  // Lays the points in 20 rows of 25: index 27 is in row 1, column 2, hence at -22,28.
  const places = Array.from({ length: 500 }, (_, index) => {
    const [id, lat, lng] = [`point${index}`, -10 - 12 * Math.floor(index / 25), 8 + 10 * (index % 25)];
    for (let step = 0; step < itemsAtPoint; step++) {
      // Wraps round, which spreads the points evenly over the items: at two items a point,
      // `point19` takes items 19 and 0.
      const item = items[(index + step) % items.length];
      // Works on a copy with a list of its own, so the item's list grows by the push below.
      const point = local.newTargetValuePoint({ ...item, values: [] }, id, '', String(lat), String(lng), uniqueId);
      item.values.push({ ...point, values: ['3'], groupIndex: item.values.length + 1 });
    }
    return { id, uniqueId, group: groupOf(local, data), geometry: `${lat},${lng}` };
  });
  // Shallow copies that differ in their id and share the nested records of `data.matter`.
  const others = Array.from({ length: 19 }, (_, index) => ({ ...data.matter, id: `other${index}` }));
  await firstValueFrom(local.localGeo.set(places));
  await firstValueFrom(local.matters.set([...others, data.matter]));
}
