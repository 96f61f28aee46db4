/*
 * Lists the gallery's samples of the problem entry, library and pin pages, each with a loader for
 * its page and, where the page needs data, a function that makes its parameters. Most of these
 * functions come from withPackage, which fetches a sample package and hands what contents reads
 * from it to a callback. Samples that need a pin first have samplePin write one into the same
 * store. Nothing is fetched while the list is built; that waits until a sample's function is
 * called.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { houseParts } from '@app/core/values/house-parts';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { recordSampleProblem } from '@app/gallery/offline/sample-problem';
import { joinedRegion } from '@app/widgets/form/choose-region';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { bareLibrary, problemTree } from '../library/problem-tree';
import { problemPackages, type ProblemBusiness } from '../packages/problem-packages';
import { loadPinDrawing } from '../pins/pin-drawing';
import { PinRecord } from '../pins/pin-record';

const CONTRACTOR = 2;

/** Downloads the first package of a business, and makes a page's parameters of what it holds. */
function withPackage<Params>(
  read: (sample: Awaited<ReturnType<typeof contents>>) => Params | Promise<Params>,
  business: ProblemBusiness = BatchType.SafetyInspection,
): () => Observable<Params> {
  // Calling inject in here puts it off until the sample is opened, so the caller must run this
  // function in an injection context, while loading the list needs none.
  return () => {
    const packages = problemPackages(business, inject(Api));
    // The tables are read after the package has emitted its region, because contents takes the
    // first rows for granted.
    return samplePackage(packages, async () => undefined).pipe(
      concatMap(async (region) => read(await contents(packages, region))),
    );
  };
}

/**
 * Reads back from the store what the samples share. The package must hold a region with at least
 * two children, and at least one library: without a region the access to its children throws, and
 * without a library the samples that use its targets do.
 */
async function contents(packages: ReturnType<typeof problemPackages>, region: OpenedRegion) {
  const local = packages.getItem(region.id);
  const [building] = await firstValueFrom(local.regions.findAll());
  const libraries = await firstValueFrom(local.libraries.findAll());
  const tree = problemTree(await firstValueFrom(local.libraries.categories.findAll()), libraries);
  // Each inner array is one level of the choice, the building and then the floor. Index 1 is the
  // building's second child.
  return { local, region, tree, library: libraries[0], floor: joinedRegion([[building], [building.children[1]]])! };
}

/** A pin with two problems on the second floor. */
async function samplePin({ local, floor, library }: Awaited<ReturnType<typeof contents>>) {
  // The record is opened first because the id of its batch goes into the photo group below.
  const record = await PinRecord.open(local, floor, CONTRACTOR);
  const drawing = (await loadPinDrawing(local, floor.id))!;
  const [partner] = await firstValueFrom(local.constructionUser.findAll());
  const pinId = Velmor.uuid();
  // The photo and the pin find each other by this text alone, so both must get the same one. Batch
  // B and pin P give "special--B-P".
  const group = `special--${record.batch.id}-${pinId}`;
  // Each target of the first library becomes a problem, so how many the pin has follows from the
  // package. The library goes along as _lib, in its bare form.
  const problems = library.targets.map((target) => ({ ...target, _lib: bareLibrary(library) }));
  const unit = { accountabilityUnitId: partner.id, accountabilityUnitName: partner.name };
  await addSamplePhoto(local.files, group);
  await record.reSet(
    { id: pinId, group, latlng: [-100, 120], drawingId: drawing.drawingId },
    { part: houseParts()[19], problems, ...unit, timeLimit: '7', level: 1 },
  );
  return { record, drawing, pinId, group };
}

/**
 * Shared by the new and the opened sample, which differ just in whether the parameters contain
 * data.
 */
const entryPage = () => import('./biz-problem-entry.page');

export const entrySamples = [
  entry({
    name: 'entry-new',
    page: entryPage,
    params: withPackage(({ local, region }) => ({ local, region }), BatchType.DailyInspection),
  }),
  entry({
    name: 'entry-opened',
    page: entryPage,
    params: withPackage(async ({ local, region }) => {
      // The problem must be written before the next lines look for it: its check is taken from the
      // cache table, and the batch is then found by the check's batchId.
      await recordSampleProblem(local, true);
      const matter = (await firstValueFrom(local.mattersEx.cache.find()))!;
      return { local, region, data: { matter, bathch: (await firstValueFrom(local.batchsEx.get(matter.batchId)))! } };
    }),
  }),
  entry({
    name: 'entry-checked',
    page: () => import('./checked/problem-entry-form.page'),
    params: withPackage(({ local: { api, enterpriseId, regionId, batchType }, region, library }) => {
      // This page works on the store of an inspection, so one is made from the same four values as
      // the downloaded store. The check is created with the new batch's id, which keeps the two
      // together.
      const local = new LocalBizType(api, enterpriseId, regionId, batchType);
      const bathch = local.newBatch({ id: region.id, name: region.name });
      return { local, library, data: { bathch, matter: local.newMatter(bathch.id, { id: region.id }) } };
    }),
  }),
  entry({
    name: 'entry-picker',
    page: () => import('../library/problem-category-picker.component'),
    params: withPackage(({ local, tree, library }) => ({ local, data: tree, selected: library.targets.slice(0, 1) })),
  }),
  entry({
    name: 'entry-custom-list',
    page: () => import('../library/custom-problem-list.page'),
    params: withPackage(({ local, library }) => ({ local, addlist: library, selectItem: library.targets[0] })),
  }),
  entry({ name: 'entry-custom-text', page: () => import('../library/custom-problem-text.page') }),
  entry({
    name: 'pins-list',
    // What samplePin returns is dropped here. The page gets the store alone, so the pin must be
    // written before the parameters are handed over.
    page: () => import('../pins/add-problem-photo.component'),
    params: withPackage((sample) => samplePin(sample).then(() => ({ local: sample.local }))),
  }),
  entry({
    name: 'pins-drawing',
    page: () => import('../pins/drawing-problem-point.page'),
    params: withPackage((sample) => samplePin(sample).then(() => ({ local: sample.local, place: sample.floor }))),
  }),
  entry({
    name: 'pins-entry',
    page: () => import('../pins/part-problem-entry.page'),
    params: withPackage(async (sample) => {
      // The points are asked of the record that has just been written, under the pin's own id, and
      // the group is the one its photo was added to.
      const { record, pinId, group } = await samplePin(sample);
      return { local: sample.local, region: sample.floor, group, ponits: record.pointsAt(pinId) };
    }),
  }),
  entry({ name: 'pins-parts', page: () => import('../pins/part-select-modal.page'), params: { parts: houseParts() } }),
  entry({
    name: 'pins-detail',
    page: () => import('../pins/monthly-problem-detail.component'),
    params: withPackage(async (sample) => {
      // The page receives the very record that wrote the pin, together with the drawing it was
      // placed on, so nothing has to be opened again.
      const { record, pinId, drawing } = await samplePin(sample);
      return { local: sample.local, record, pinId, drawing };
    }),
  }),
  entry({
    name: 'pins-location',
    // No pin is recorded for this one; it merely starts at the coordinates that samplePin uses.
    // The cast keeps the pair a tuple, which would otherwise widen to an array of numbers.
    page: () => import('../pins/problem-location-select.component'),
    params: withPackage(async ({ local, floor }) => ({
      drawing: await loadPinDrawing(local, floor.id),
      latlng: [-100, 120] as [number, number],
    })),
  }),
];
