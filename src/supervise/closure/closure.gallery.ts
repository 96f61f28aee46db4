/*
 * Supplies the gallery with the pages of document closing, signing and logs, each loaded lazily
 * and opened with sample input. Four helpers build that input: the phone's packages, the first
 * station's API, an engineering with its local record, and a document with its first problem.
 * Entries either hold their parameters as a plain object or make them in a function that returns
 * an observable. The functions matter where a helper calls `inject`, which needs an injection
 * context and so cannot run while the module loads.
 */
import { inject } from '@angular/core';
import { forkJoin, map, of } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { LogType } from '@app/api/v2/safety/enforcement.model';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { capturesIn, picturedProblems } from '../log/problem-pictures';
import { DocumentClosureApi } from '../station/document-closure-api';
import { problemGroup } from '../station/file-groups';
import { LocalDocumentOffPackages } from './local-document-off-packages';

/**
 * A function and not a constant, because `inject` throws outside an injection context; it has to
 * be called from within an entry's `params`.
 */
const packages = () => new LocalDocumentOffPackages(inject(Api), 'STUVK');
const station = () => new DocumentClosureApi(inject(DocumentServers).at(0));
/**
 * Plain data without `inject`, so the signing entries can use it in a static `params` object.
 */
const signProject = { id: 'DAKUM010010800100001', sourceId: 'GC0800100001', name: '江北实验学校主体工程', webIndex: 0 };

/**
 * The id has three parts joined by `|`, the form that `getItem` is given by the download list too.
 * The name is independent of the id, so a caller that passes another id should pass a name as
 * well.
 */
function engineering(id = '08001|0800100001|STUVK080010800100001', name = signProject.name) {
  return { region: { id, name }, local: packages().getItem(id) };
}

/** A document of the first station, with its first problem. */
function issued(number: number) {
  const [api, place] = [station(), engineering()];
  // The number ends both ids: 4 gives document `DAKUM01001-4` with plan `DAKUM01001-plan4`.
  const ids = { id: `DAKUM01001-${number}`, planId: `DAKUM01001-plan${number}`, engineeringId: signProject.id };
  const problems = picturedProblems(api.server, ids, capturesIn(api.server, ids, ids.engineeringId), 'photo');
  // Emits once both requests have completed. The first problem is taken out of the list, so a
  // document without problems would give `problem` as undefined.
  return forkJoin([api.document(ids.id), problems]).pipe(
    map(([document, [problem]]) => ({ ...place, document, problem })),
  );
}

export default [
  entry({
    name: 'download-list',
    page: () => import('./download-list.component'),
    // The page takes no input, but the sample package has to be prepared first; its result is
    // replaced by an empty object.
    params: () => samplePackage(packages(), async () => undefined).pipe(map(() => ({}))),
  }),
  entry({
    name: 'notice-list',
    page: () => import('./document-notice-list.page'),
    params: () => of(engineering('08002|0800200001|STUVK080020800200001', '南湾科技园主体工程')),
  }),
  entry({ name: 'closure', page: () => import('./document-closure.page'), params: () => issued(4) }),
  entry({ name: 'closure-problem', page: () => import('./document-view-detail.component'), params: () => issued(3) }),
  entry({
    name: 'document-problems',
    page: () => import('../log/document-problem-list.page'),
    // The list page expects the station's index on the document itself, so it is added to a copy.
    params: () => issued(3).pipe(map(({ document }) => ({ item: { ...document, webIndex: 0 } }))),
  }),
  entry({
    name: 'document-log',
    page: () => import('../log/document-record.component'),
    params: { navData: { id: 'DAKUM01001-5' }, type: LogType.Document, webIndex: 0 },
  }),
  entry({
    name: 'document-problem-log',
    page: () => import('../log/document-record.component'),
    // The index 0 passed to `problemGroup` must be the station of `webIndex`, or the log would
    // look for the photos under another group.
    params: () =>
      issued(5).pipe(
        map(({ document, problem }) => ({
          navData: problem,
          type: LogType.Problem,
          webIndex: 0,
          groupId: problemGroup(document, 0, problem),
        })),
      ),
  }),
  entry({
    name: 'see-problem',
    page: () => import('../log/see-problem.component'),
    params: () =>
      of({
        problems: [{ docCheckProblem: '塔吊起升钢丝绳断丝超标，仍在使用' }],
        onlineFile: [{ type: '整改回复单', group: 'reply-DAKUM01001-5' }],
        redirectUrl: station().server.address,
        index: 0,
      }),
  }),
  entry({
    name: 'signed-reply-list',
    page: () => import('../signed-reply/document-sign-list.component'),
    params: { signProject },
  }),
  entry({
    name: 'signed-reply',
    page: () => import('../signed-reply/document-sign-off.component'),
    params: { signProject, document: { id: 'DAKUM01001-5', type: 2 } },
  }),
  entry({
    name: 'copy-list',
    page: () => import('../copy-list/copy-list.component'),
    params: { engineeringid: 'STUVK080010800100001', noticedata: [{ id: 'STUVK60001' }] },
  }),
  entry({ name: 'hazard-diagram', page: () => import('../hazard-diagram/hiddendanger-diagram.component') }),
];
