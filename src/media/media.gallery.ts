import { inject } from '@angular/core';
import { defer, from, map, switchMap } from 'rxjs';
import { entry } from '@app/gallery/gallery-entry';
import { PhotoService } from './camera/photo.service';

const samplePhoto = () => {
  const photos = inject(PhotoService);
  return defer(async () => (await import('./camera/sample-photo')).drawSamplePhoto()).pipe(
    switchMap((photo) => from(photos.file.writeFile('sample-photo', photo))),
  );
};

const notice = { id: 'rectification-notice.pdf', uniqueId: 'rectification-notice.pdf', name: '整改通知书.pdf' };

export default [
  entry({ name: 'photos', page: () => import('./samples/photo-samples.page') }),
  entry({ name: 'remarks', page: () => import('./samples/remark-samples.page') }),
  entry({
    name: 'photo-edit',
    page: () => import('./camera/photo-edit.component'),
    params: () => samplePhoto().pipe(map((path) => ({ path }))),
  }),
  entry({
    name: 'problem-photo',
    page: () => import('./camera/problem-photo-edit.page'),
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
    page: () => import('./camera/photo-viewer.page'),
    params: () =>
      samplePhoto().pipe(map((url) => ({ entries: [{ url, alt: '2026-05-20(周晓梅)' }, { url }], isDeletable: true }))),
  }),
  entry({ name: 'documents', page: () => import('./samples/document-samples.page') }),
  entry({
    name: 'file-preview',
    page: () => import('./documents/file-preview.page'),
    params: { item: notice },
  }),
  entry({
    name: 'document-detail',
    page: () => import('./documents/document-detail-pdf.component'),
    params: { item: notice, index: 0 },
  }),
  entry({
    name: 'external-document',
    page: () => import('./documents/external-document-detail-pdf.component'),
    params: { externalUrl: `${location.origin}/api/v2/files/safety-manual.pdf/content`, name: '施工现场安全手册' },
  }),
  entry({
    name: 'pdf-viewer',
    page: () => import('./documents/pdf-viewer.page'),
    params: { pic: '/api/v2/files/safety-manual.pdf/content' },
  }),
  entry({ name: 'signature', page: () => import('./samples/signature-sample.page') }),
  entry({ name: 'signatures', page: () => import('./signature/signature-list.page') }),
  entry({ name: 'signature-pad', page: () => import('./signature/signature-pad.page') }),
  entry({
    name: 'screen-shot',
    page: () => import('./signature/screen-shot.component'),
    params: () => samplePhoto().pipe(map((data) => ({ data }))),
  }),
  entry({ name: 'recorder', page: () => import('./camera/recorder.page'), params: { isVideo: true, maxSeconds: 5 } }),
];
