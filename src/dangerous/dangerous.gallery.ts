/*
 * Registers the pages of this area as gallery entries, each with a lazily imported page and, where
 * it needs input, sample parameters. The helpers above the list prepare these parameters: `stage`
 * and `machines` open a sample package, `grades` builds on `stage`, and `listed` looks up an
 * approval on the document server. An entry picks from a helper's result just the fields that its
 * page takes.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { LibraryType } from '@app/api/v2/checks/library.model';
import { ApprovalTab, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { gradingLibraries } from './grading/grading-libraries';
import { GradeType, librariesFor } from './grading/levels';
import { LocalHoistingPackages } from './hoisting/local-hoisting-packages';
import { LocalDangerousPackages } from './store/local-dangerous-packages';

/**
 * Serves as the second argument of `samplePackage` in both package helpers; it does no work and
 * resolves to undefined.
 */
const nothing = async () => undefined;

/** The first stage on the phone, with its deep pit. */
function stage() {
  // `inject` works only in an injection context, so `stage` has to be called directly from an
  // entry's `params` and not from a later callback.
  const packages = new LocalDangerousPackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, nothing).pipe(
    concatMap(async (region) => {
      const local = packages.getItem(region.id);
      // Only the first record is used. Entries that read `data.id` need the sample to hold at
      // least one, as an empty table leaves `data` undefined.
      const [data] = await firstValueFrom(local.localDangerousRecord.findAll());
      return { region, local, data };
    }),
  );
}

function grades() {
  // Taken before the pipe starts, because the `concatMap` callback may run after the injection
  // context has ended.
  const api = inject(Api);
  // The libraries are narrowed to the same `GradeType.Static` that is passed on as `type`; the two
  // have to agree, or the pages would get libraries of another level.
  return stage().pipe(
    concatMap(({ data }) =>
      forkJoin([
        gradingLibraries(api, data.categoryId!),
        api.dangerous.queryGradeDetail(Velmor.enterpriseId, data.id),
      ]).pipe(
        map(([libraries, log]) => ({
          libraries: librariesFor(libraries, GradeType.Static),
          type: GradeType.Static,
          log,
          data,
        })),
      ),
    ),
  );
}

function machines() {
  const packages = new LocalHoistingPackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, nothing).pipe(map((region) => ({ region, local: packages.getItem(region.id) })));
}

/**
 * Returns a function so that `inject` runs when the parameters are asked for and not while the
 * module loads. The `bid` must be in the server's answer, since the page reads `detailitem.bid`.
 * With the Pending tab, an item whose status is Accepted gets a single button, which submits as
 * InReview with the action Pass.
 */
const listed = (bid: string) => () =>
  inject(DocumentServers)
    .at(DocumentServerIndex.Approvals)
    .post<ApprovalItem[]>('WaitIAudit/queryItemApprovals', { engSource: [] })
    .pipe(map((items) => ({ detailitem: items.find((item) => item.bid === bid), filter: ApprovalTab.Pending })));

/**
 * Shared by the entries that show the same page in different states; the import runs only when it
 * is called.
 */
const application = () => import('./application/hoisting-machinery-approve.component');
const chooser = () => import('./update/dangerous-info.component');

/**
 * `params` is a plain object where fixed values will do, and a function where samples have to be
 * injected or read first.
 */
export default [
  entry({ name: 'packages', page: () => import('./projects/dangerous-region-list.page') }),
  entry({
    name: 'list',
    page: () => import('./projects/dangerous-project-list.component'),
    params: () => stage().pipe(map(({ region }) => ({ region }))),
  }),
  entry({ name: 'filter', page: () => import('./projects/dangerous-list-select.component') }),
  entry({
    name: 'report',
    page: () => import('./projects/dangerous-project-add.component'),
    params: { region: { id: 'STUVK010010000100001', name: '一期' } },
  }),
  entry({
    name: 'log',
    page: () => import('./projects/dangerous-project-log.component'),
    params: () => stage().pipe(map(({ data }) => ({ data }))),
  }),
  entry({
    name: 'detail',
    page: () => import('./update/dangerous-project-detail.component'),
    params: () => stage().pipe(map(({ data, region }) => ({ data, region }))),
  }),
  entry({
    name: 'work-record',
    page: () => import('./update/dangerous-project-work-record.component'),
    params: () => stage().pipe(map(({ data, local }) => ({ id: data.id, local, library: { id: 'daily' } }))),
  }),
  entry({
    name: 'plan',
    page: () => import('./update/dangerous-description.component'),
    params: { des: '开挖至第二道支撑底，每日监测两次。' },
  }),
  entry({ name: 'information', page: chooser }),
  entry({ name: 'stages', page: chooser, params: { type: 1, selectItem: 8 } }),
  entry({
    name: 'grading',
    page: () => import('./grading/statistic-rank-select.component'),
    // This page takes the record under the name `value`, so `data` is renamed on the way.
    params: () => grades().pipe(map(({ libraries, type, data }) => ({ libraries, type, value: data }))),
  }),
  entry({
    name: 'grades',
    page: () => import('./grading/dangerous-project-ranksee.component'),
    params: () => grades().pipe(map(({ libraries, type, log }) => ({ libraries, type, log }))),
  }),

  entry({ name: 'hoisting-packages', page: () => import('./hoisting/hoisting-machinery-package.component') }),
  entry({
    name: 'hoisting-list',
    page: () => import('./hoisting/hoisting-list.component'),
    params: () => machines().pipe(map(({ region }) => ({ region }))),
  }),
  entry({
    name: 'hoisting-detail',
    page: () => import('./hoisting/hoisting-detail.component'),
    params: () =>
      machines().pipe(
        concatMap(({ local }) => local.localHoistingRecord.find().pipe(map((regions) => ({ regions, local })))),
      ),
  }),
  entry({
    name: 'application-new',
    page: application,
    // With "add" the page builds its form from `typeitem.id` and sends `sxname` as the name. The
    // first library found is used, so the sample needs at least one of this type.
    params: () =>
      inject(Api)
        .libraries.query(Velmor.enterpriseId, null, LibraryType.MatterForm)
        .pipe(map(([typeitem]) => ({ state: 'add', typeitem, sxname: typeitem.name }))),
  }),
  entry({ name: 'application-accepted', page: application, params: listed('QORVE01001-hoisting') }),
  entry({ name: 'application-returned', page: application, params: listed('QORVE01001-dismantling') }),

  entry({ name: 'menu', page: () => import('./information/dangerous-menu.page') }),
  entry({ name: 'basic-info', page: () => import('./information/dangerous-basic-info.page') }),
  entry({ name: 'confirmation', page: () => import('./information/eng-equipment-record.page') }),
];
