/*
 * Prepares sample data for the gallery and lists the entries that show these pages.
 * `sampleInspection` opens an inspection on a sample package and fills it, and what it returns
 * serves as the params of the category and problem pages. The daily and picket entries pass a
 * region and a type instead, and there the page opens the inspection itself.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { Inspection } from './inspection';
import { LocalBizTypePackages } from './local-biz-type-packages';

const { DailySafetyCheck, PicketCheck } = BatchType;

/**
 * Calls `inject`, so it must run synchronously in an injection context. `withInspection` therefore
 * calls it up front and reuses the result inside `concatMap`.
 */
const packagesOf = (type: number) => new LocalBizTypePackages(inject(Api), Velmor.enterpriseId, type);

/** Today's inspection with a problem at the first item; the second has none, and the last doesn't apply. */
async function sampleInspection(local: LocalBizType) {
  const region = { id: local.regionId, name: '一期' } as Region;
  const inspection = (await Inspection.open(
    local,
    region,
    { id: '1001', name: '陈志强' },
    EnterpriseType.Construction,
  ))!;
  const libraries = await firstValueFrom(local.libraries.findAll());
  const [category] = await firstValueFrom(local.libraries.categories.findAll());
  const [building] = await firstValueFrom(local.regions.findAll());
  const [libaray] = libraries;
  const { data } = inspection;
  // Results that are already there are left alone, so opening an entry again doesn't add a second
  // problem.
  if (!data.matter.libraries.length) {
    // Library value, target value and point are each made from the one before. The point's
    // `groupId` is what the sample photo is filed under, and the problem list finds the photo by
    // it.
    const value = local.newLibraryValue(data.matter, building, libaray.id, libaray.categoryId);
    const target = local.newTargetValue(value, building, libaray.targets[0].id);
    const { groupId } = local.newTargetValuePoint(target, Velmor.uuid(), Velmor.uuid());
    value.passStatus = InspectionResult.Problem;
    Object.assign(data.matter, { region: [building], _library: [libaray], _target: libaray.targets });
    await addSamplePhoto(local.files, groupId);
    await inspection.addPlace(building);
    // Covers the items at indexes 1 to 3; index 0 is left out because it has the problem. The
    // calls are awaited in turn, so that one write ends before the next begins.
    for (const library of libraries.slice(1, 4)) await inspection.pass(library, region, InspectionResult.NoProblem);
    await inspection.pass(libraries.at(-1)!, region, InspectionResult.NotApplicable);
  }
  // The keys match the input fields of the two pages, including the spelling `libaray`; `category`
  // is for the category page alone.
  return { local, region, data, category, libaray };
}

/**
 * The package is made with a filler that does nothing, since the pages need what
 * `sampleInspection` returns and not just the region.
 */
function withInspection() {
  const packages = packagesOf(DailySafetyCheck);
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(({ id }) => sampleInspection(packages.getItem(id))),
  );
}

const inspectionPage = () => import('./three-level-inspection.page');

export const threeLevelEntries = [
  entry({
    name: 'three-level-center',
    page: () => import('./three-level-inspection-center.component'),
    user: 'jianshe',
  }),
  entry({ name: 'three-level-projects', page: () => import('./biz296-list.component'), params: { type: PicketCheck } }),
  entry({
    name: 'three-level-daily',
    page: inspectionPage,
    // A function, because `packagesOf` would throw if it called `inject` while the module loads.
    params: () =>
      samplePackage(packagesOf(DailySafetyCheck), sampleInspection).pipe(
        map((region) => ({ region, type: DailySafetyCheck })),
      ),
  }),
  entry({
    name: 'three-level-picket',
    page: inspectionPage,
    // No inspection is prepared for this entry. `config` is set, so photos taken here are recorded
    // with their position.
    params: () =>
      samplePackage(packagesOf(PicketCheck), async () => undefined).pipe(
        map((region) => ({ region, type: PicketCheck, config: true })),
      ),
  }),
  entry({
    name: 'three-level-stages',
    page: () => import('./construction-stage-select.page'),
    params: { type: 2, selectItem: '16' },
  }),
  entry({ name: 'three-level-category', page: () => import('./three-level-category.page'), params: withInspection }),
  entry({ name: 'three-level-problems', page: () => import('./library-checked-points.page'), params: withInspection }),
];
