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
  entry({ name: 'recorder', page: () => import('./camera/recorder.page'), params: { isVideo: true, maxSeconds: 5 } }),
];
