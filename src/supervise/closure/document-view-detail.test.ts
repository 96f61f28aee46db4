/*
 * Checks that a report is not posted twice when the server took it but the answer got lost, and
 * that it is posted again when it never arrived. The station's server is replaced by an array that
 * serves as its log. The first attempt fails with a 504 and the second one has to find out from
 * that log what happened.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { DocumentServer } from '@app/api/station/document-server';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import DocumentViewDetailComponent from './document-view-detail.component';
import { LocalDocumentOff } from './local-document-off';

afterEach(() => vi.restoreAllMocks());

// The last value of a row is the expected number of posts over both attempts.
it.each([
  ['once, also when the station has returned it since', true, 1],
  ['again when it has not arrived', false, 2],
])('sends a report of which the answer was lost %s', async (_, arrives, times) => {
  // Made for the effect of its constructor; the instance itself is not used.
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const label = 'DAKUM01001';
  Velmor.config.set({
    documentAPI: [{ label, value: 'https://a.test', testValue: 'https://a.test', redirectUrl: '' }],
  });
  const returned = { status: 4 };
  // Newest first. The old report has the group `photos`, which the new one takes over, so status
  // and group alone cannot tell the two apart.
  const log: object[] = [returned, { status: 2, groupId: 'photos' }];
  // Answers with a copy, because the page keeps the first answer as its earlier steps and a later
  // `unshift` must not alter it.
  vi.spyOn(DocumentServer.prototype, 'get').mockImplementation(() => of<any>({ items: [...log] }));
  vi.spyOn(DocumentServer.prototype, 'files').mockReturnValue(of([]));
  // The call in progress is already counted, so the first one sees a length of 1 and fails, and
  // the second sees 2 and succeeds.
  const post = vi.spyOn(DocumentServer.prototype, 'post').mockImplementation((_, step) => {
    if (post.mock.calls.length > 1) return of<any>(true);
    // Puts the report and a newer return on top, so the report has arrived although it is not the
    // latest entry.
    if (arrives) log.unshift(returned, step);
    return throwError(() => ({ status: 504 }));
  });
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const [close, toast] = [vi.fn(), vi.fn()];
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { current: () => ({ id: 1, name: '陈志强', mobile: '' }) } },
      { provide: Dialogs, useValue: { toast, confirm: () => of(true), showLoading: () => () => undefined } },
      { provide: Navigator, useValue: { close } },
    ],
  });
  // The fields call `inject`, which needs this context. No template is drawn, so the inputs are
  // assigned and `ngOnInit` is called by hand.
  const page = TestBed.runInInjectionContext(() => new DocumentViewDetailComponent());
  const region = { id: 'STUVK01|0800100001|DAKUM010010000100001' };
  const local = new LocalDocumentOff({} as never, 'STUVK', region.id, 'documentoff');
  Object.assign(page, {
    local,
    region,
    document: { id: 'order', engineeringId: '', planId: '' },
    problem: { id: '1' },
  });
  page.ngOnInit();
  // `rectifyStatus` reads the records without checking, so they have to be there first.
  await expect.poll(() => page.records.value).toBeTruthy();

  page.rectifyStatus(2, '整改完成');
  // Waits until the failure has been reported, so that the second attempt does not start during
  // the first.
  await expect.poll(() => toast).toHaveBeenCalledOnce();
  page.rectifyStatus(2, '整改完成');
  await expect.poll(() => close).toHaveBeenCalled();
  expect(post).toHaveBeenCalledTimes(times);
});
