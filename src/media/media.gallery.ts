/*
 * Lists the media pages for the gallery, each with the sample input it needs to be opened on its
 * own. Pages are given as functions around import(), so their code loads when the function is
 * called. Input is a plain object where it is known beforehand, and a function that yields an
 * observable where something has to be prepared first. Several of these functions draw a sample
 * photo, write it to a file and hand its address to the page.
 */
import { inject } from '@angular/core';
import { concatMap, defer, from, map, of, switchMap } from 'rxjs';
import { loadable } from '@app/api/stored-file';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { PhotoService } from './capture/photo.service';
import { monthPeriod } from './video/recorder/event-calendar.component';

/**
 * Calls inject() directly, so it has to run inside an injection context, as the params functions
 * below must too. Drawing is deferred: each subscription draws the photo anew and writes it under
 * the same name.
 */
const samplePhoto = () => {
  const photos = inject(PhotoService);
  return defer(async () => (await import('./capture/sample-photo')).drawSamplePhoto()).pipe(
    switchMap((photo) => from(photos.file.writeFile('sample-photo', photo))),
  );
};

/**
 * The id and the uniqueId are equal, so a page may look the file up by either.
 */
const notice = { id: 'rectification-notice.pdf', uniqueId: 'rectification-notice.pdf', name: '整改通知书.pdf' };

/**
 * The calendar, the recordings, the single recording and the track below are all given this same
 * object.
 */
const recorder = { name: '孙立平', camerasId: 'JL1012', provider: 2 };

export default [
  entry({ name: 'photos', page: () => import('./samples/photo-samples.page') }),
  entry({
    name: 'photo-edit',
    page: () => import('./photo-edit/photo-edit.component'),
    // Renames the address to the field that this page takes; other pages below take it as url,
    // img.url or data.
    params: () => samplePhoto().pipe(map((path) => ({ path }))),
  }),
  entry({
    name: 'problem-photo',
    page: () => import('./photo-edit/problem-photo-edit.page'),
    // The questions form two levels, with children under each group. One group has two and the
    // other a single one, so both cases can be seen.
    params: () =>
      samplePhoto().pipe(
        map((url) => ({
          img: {
            id: '1',
            uniqueId: 'sample-photo',
            group: '',
            name: '1.jpg',
            url,
            creationTime: '2026-05-20 15:05:00',
          },
          needQuestion: true,
          questions: [
            {
              id: 1,
              name: '抹灰工程',
              children: [
                { id: 11, name: '墙面空鼓' },
                { id: 12, name: '阴阳角不方正' },
              ],
            },
            { id: 2, name: '门窗工程', children: [{ id: 21, name: '窗框渗漏' }] },
          ],
        })),
      ),
  }),
  entry({
    name: 'photo-viewer',
    page: () => import('./viewer/photo-viewer.page'),
    // Shows the same picture twice, with and without a caption, so that paging and a missing alt
    // can both be tried.
    params: () =>
      samplePhoto().pipe(map((url) => ({ entries: [{ url, alt: '2026-05-20(周晓梅)' }, { url }], isDeletable: true }))),
  }),
  entry({ name: 'documents', page: () => import('./samples/document-samples.page') }),
  entry({
    name: 'file-preview',
    page: () => import('./pdf/file-preview.page'),
    params: { item: notice },
  }),
  entry({
    name: 'document-detail',
    // Without a url the page asks the document server at index 0 for the record, by the id of the
    // notice.
    page: () => import('./pdf/document-detail-pdf.component'),
    params: { item: notice, index: 0 },
  }),
  entry({
    name: 'external-document',
    // This page gets a full address with the origin, while the PDF viewer below gets only a path.
    page: () => import('./pdf/external-document-detail-pdf.component'),
    params: { externalUrl: `${location.origin}/api/v2/files/safety-manual.pdf/content`, name: '施工现场安全手册' },
  }),
  entry({
    name: 'pdf-viewer',
    page: () => import('./pdf/pdf-viewer.page'),
    params: { pic: '/api/v2/files/safety-manual.pdf/content' },
  }),
  entry({ name: 'document-library', page: () => import('./documents/attachment-list.page') }),
  entry({
    name: 'library-files',
    page: () => import('./documents/library-files.page'),
    params: {
      libName: '临边防护',
      data: [
        { groupId: 'drawing-site', targetName: '楼层临边无防护栏杆', regionFullName: '临江花园一期1#楼5层' },
        { groupId: 'none', targetName: '挡脚板缺失', regionFullName: '临江花园一期2#楼3层' },
      ],
    },
  }),
  entry({
    name: 'document-images',
    // The id is the groupId of the first row of the library files above.
    page: () => import('./documents/document-images.page'),
    params: { document: { id: 'drawing-site', webIndex: 0 } },
  }),
  entry({ name: 'signatures', page: () => import('./signature/signature-list.page') }),
  entry({ name: 'signature-pad', page: () => import('./signature/signature-pad.page') }),
  entry({
    name: 'screen-shot',
    page: () => import('./signature/screen-shot.component'),
    params: () => samplePhoto().pipe(map((data) => ({ data }))),
  }),
  entry({
    name: 'photo-upload',
    page: () => import('./files/photo-upload.page'),
    // The photo is saved before the params are yielded. Its name has one dash, which makes two
    // parts, and so passes the upload page's filter; a name without a dash would be left out of
    // the list. The page takes no input, hence the empty object.
    params: () => {
      const photos = inject(PhotoService);
      return samplePhoto().pipe(
        concatMap((url) => photos.file.saveLocalRx(url, '0-sample')),
        map(() => ({})),
      );
    },
  }),
  entry({ name: 'monitoring', page: () => import('./video/project-list.component') }),
  entry({
    name: 'cameras',
    page: () => import('./video/video-monitor-list.component'),
    params: { item: { projectName: '临江花园', engSourceID: 'GC00001' } },
  }),
  entry({
    name: 'video-play',
    // The address is worked out when this list is built, not when the entry is opened.
    page: () => import('./video/video-play.page'),
    params: { uri: loadable('/api/v2/files/site.mp4/content') },
  }),
  entry({ name: 'recorder-projects', page: () => import('./video/recorder/safety-video-project.page') }),
  entry({
    name: 'recorder-partner-projects',
    page: () => import('./video/recorder/safety-video-project.page'),
    // Opens the same page as the entry before it, but with another setting. Writing the setting
    // inside the function ties it to the moment the params are asked for, so building the list
    // does not change it.
    params: () => {
      Velmor.config.set({ 'recorder:projects': 'partner' });
      return of({});
    },
  }),
  entry({
    name: 'recorder-staff',
    page: () => import('./video/recorder/camera-staff.page'),
    params: { item: { gcid: 'GC0000100001', gcmc: '临江花园一期' } },
  }),
  entry({
    name: 'recorder-calendar',
    page: () => import('./video/recorder/camera-calendar.page'),
    params: { item: recorder },
  }),
  entry({
    name: 'recordings',
    // The period is computed once, while the list is built, and stays the same for later openings.
    page: () => import('./video/recorder/camera-playback.page'),
    params: { personnel: recorder, time: monthPeriod() },
  }),
  entry({
    name: 'recording',
    page: () => import('./video/recorder/check-recording-instrument.page'),
    params: {
      personnel: recorder,
      item: { takeTime1: '2026-05-20 08:00:00', playUrlBase64: loadable('/api/v2/files/site.mp4/content') },
    },
  }),
  entry({
    name: 'recorder-track',
    page: () => import('./video/recorder/camera-track.page'),
    params: { personnel: recorder, item: { camerasId: 'JL1012', takeTime: '2026-05-20 08:00:00', duration: 1500 } },
  }),
  entry({ name: 'recorder', page: () => import('./capture/recorder.page'), params: { isVideo: true, maxSeconds: 5 } }),
];
