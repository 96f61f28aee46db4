/*
 * Defines gallery entries that open the progress pages with sample data. Most of them get their
 * parameters through downloaded, which fetches the sample project into a local store, adds photos
 * and a waiting report, and only then lets the entry pick what its page needs. The map entry works
 * from fixed values and needs no store.
 */
import { inject } from '@angular/core';
import { defer, firstValueFrom, lastValueFrom, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { today } from '@app/widgets/dates/date-range';
import { photoGroup, type LocalScene } from './local-scene';
import { LocalScenePackages } from './local-scene-packages';

const project = { id: 'STUVK0100100001', name: '临江花园' };
const report = { id: 'sample-report', regionId: project.id, phaseName: '主体施工', reportPerson: '陈志强' };
/**
 * Used both for storing the sample photo and for opening the point's gallery; if the two differed,
 * the gallery would not find the photo.
 */
const pointGroup = photoGroup(project.id, `point1-${project.id}`);

/** The first project on the phone, with a report and a photo of its gate that wait. */
function downloaded<Params>(params: (local: LocalScene) => Params | Promise<Params>): () => Observable<Params> {
  return () => {
    // Stands outside the async function because inject works only synchronously, while the
    // injection context is active.
    const packages = new LocalScenePackages(inject(Api), Velmor.enterpriseId);
    return defer(async () => {
      // The download reports its end through callbacks. The promise makes the following steps wait
      // for it and turns a failure into an error of the observable.
      await new Promise<unknown>((done, fail) => packages.download([], packages.packageOf(project), done, fail));
      const local = packages.getItem(project.id);
      const photo = await (await import('@app/media/capture/sample-photo')).drawSamplePhoto();
      // One photo goes to the camera point and one to the report, so both places have something to
      // show.
      for (const group of [pointGroup, photoGroup(project.id, report.id)]) {
        // The group also serves as id, which suffices because each group gets a single photo.
        const file = { id: group, uniqueId: group, group, name: '1.jpg', des: '2026-5-20' };
        // The picture is written before the row that describes it, so no row is left pointing to a
        // picture that failed to be written.
        await lastValueFrom(local.files.writeFile(group, photo));
        await lastValueFrom(local.files.addOrUpdate(file));
      }
      // The sample already has a regionId, so the form would treat it as stored before and not as
      // new.
      const waiting = { ...report, reportDate: today(), progressDescription: '1#楼4层钢筋绑扎完成。' };
      await lastValueFrom(local.localSceneList.addOrUpdate(waiting));
      // A plain value and a promise both work here, since an async function unwraps what it
      // returns.
      return params(local);
    });
  };
}

/**
 * Shared by the list and the form. It is only a recipe: each call prepares the data anew.
 */
const inProject = downloaded((local) => ({ project, local }));

export default [
  entry({ name: 'scene-projects', page: () => import('./progress-project-list.page'), params: downloaded(() => ({})) }),
  entry({
    name: 'scene-project',
    // This page also shows the address, so the extra project data is read from the store once the
    // download is done.
    page: () => import('./scene-project.page'),
    params: downloaded(async (local) => ({ project, local, projectEx: await firstValueFrom(local.projectEx.find()) })),
  }),
  entry({ name: 'scene-list', page: () => import('./scene-list.page'), params: inProject }),
  entry({ name: 'scene-form', page: () => import('./scene-progress-upload.page'), params: inProject }),
  entry({
    name: 'scene-drawing',
    page: () => import('../photos/map-photo.page'),
    params: downloaded((local) => ({
      project,
      local: local.onDrawing('site'),
      pic: local.filesdownload.toLocal('site'),
    })),
  }),
  entry({
    name: 'scene-point-photos',
    page: () => import('../photos/photo-gallery.page'),
    params: downloaded((local) => ({ local: local.onDrawing('site'), group: pointGroup })),
  }),
  entry({
    name: 'scene-map',
    page: () => import('../photos/progress-project-map.page'),
    params: { project, markers: [{ ...project, latlng: [22.631, 114.1117], show: true }] },
  }),
];
