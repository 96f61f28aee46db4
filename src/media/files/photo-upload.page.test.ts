/*
 * Runs the upload page's class without its template, against a fake upload that answers by file
 * name. Two runs share one page, so the list that the first leaves behind is what the second
 * sends.
 */
import { TestBed } from '@angular/core/testing';
import { defer, of } from 'rxjs';
import { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { AuthService } from '@app/core/user/auth-service';
import { VelmorEvent } from '@app/core/velmor-event';
import PhotoUploadPage from './photo-upload.page';

it('sends one photo after the other, and keeps the one that fails for the end of the next run', async () => {
  const sent: string[] = [];
  let failing = 'b-2';
  // Deferred, so a name is noted when its turn comes and not when the queue is built.
  const upload = ({ group }: FileRecord, { name }: File) =>
    defer(() => {
      sent.push(`${group} ${name}`);
      return of({ total: name === `${failing}.jpg` ? 'error' : 'serve' });
    });
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { upload: { upload } } },
      { provide: AuthService, useValue: { current: () => ({ userName: 'worker01' }) } },
    ],
  });
  const page = TestBed.runInInjectionContext(() => new PhotoUploadPage());
  page.files.value = ['a-1', 'b-2', 'c-3', 'd-4'].map(
    (name) => ({ name, url: 'data:,x' }) as (typeof page.files.value)[0],
  );
  const toasts: string[] = [];
  new VelmorEvent().on('message:toast', ({ message }: { message: string }) => toasts.push(message));

  page.upload();
  // The first photo leaves the list as its turn begins, before anything has been sent.
  expect(page.files.value.length).toBe(3);
  await expect.poll(() => toasts).toEqual(['上传中断']);
  // a-1 went through, b-2 failed and moved behind the two that were never tried.
  expect(page.files.value.map(({ name }) => name)).toEqual(['c-3', 'd-4', 'b-2']);

  failing = '';
  page.upload();
  await expect.poll(() => toasts).toEqual(['上传中断', '上传完成']);
  expect(sent).toEqual(['a-1', 'b-2', 'c-3', 'd-4', 'b-2'].map((name) => `user-worker01-temp ${name}.jpg`));
});
