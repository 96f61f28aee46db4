/*
 * Checks which queries the project page sends in each configured form, without rendering its
 * template. The helper builds the page over stubs and records every query; the tests then turn
 * pages and search, and compare the record.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject, of, throwError, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { PartnerRegion } from '@app/api/v2/accounts/user.model';
import type { RecorderProjectQuery } from '@app/api/v2/files/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { AppConfig } from '@app/core/app-config';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import SafetyVideoProjectPage from './safety-video-project.page';

/**
 * Regions that never answer are the default, so a form that wrongly waited for them would send no
 * query and fail its test.
 */
function open(form: string | undefined, partnerRegions: Observable<PartnerRegion[]> = NEVER) {
  const asked: RecorderProjectQuery[] = [];
  const projects = (query: RecorderProjectQuery) => {
    asked.push(query);
    return of({ records: [{ projectId: '1', projectName: '临江花园' }], total: 25 });
  };
  Velmor.config = new AppConfig();
  // Must come before the page is created, since the page reads its form and page size while its
  // fields are set up.
  Velmor.config.set({ 'recorder:projects': form });
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { security: { partnerRegion: () => partnerRegions } } },
      { provide: VideoPlatform, useValue: { projects } },
      { provide: Navigator, useValue: {} },
    ],
  });
  // The fields call inject, which needs this context. Nothing renders the page, so ngOnInit is
  // called by hand.
  const page = TestBed.runInInjectionContext(() => new SafetyVideoProjectPage());
  page.ngOnInit();
  return { page, asked };
}

it.each([
  [undefined, [{ pageSize: 10000, currPage: 1 }]],
  [
    'paged',
    [
      { pageSize: 10, currPage: 1 },
      { pageSize: 10, currPage: 3 },
    ],
  ],
])('searches on the phone when the list is %s', (form, queries) => {
  const { page, asked } = open(form);
  // Pages count from 0 here and from 1 on the platform: turning to 2 asks for currPage 3. With
  // 10000 rows to a page, the 25 projects leave nothing to turn to.
  page.project.turnTo(2);
  page.outs('临江');
  expect(asked).toEqual(queries);
});

it("waits for a partner's projects, and lets the platform search them from the first page", () => {
  const regions = new Subject<PartnerRegion[]>();
  const { page, asked } = open('partner', regions);
  expect(asked).toEqual([]);
  // The first region has a parent and counts as "a"; the second has none and counts as "b". The
  // subject emits only this once, so the later queries must use the ids that the page has kept.
  regions.next([{ regionSourceId: 'stage', regionParentSourceId: 'a' }, { regionSourceId: 'b' }]);
  page.project.turnTo(1);
  page.outs('临江');
  const own = { pageSize: 10, projectIdList: ['a', 'b'] };
  expect(asked).toEqual([
    { ...own, currPage: 1 },
    { ...own, currPage: 2 },
    { ...own, currPage: 1, projectName: '临江' },
  ]);
});

it("lists nobody else's projects when the partner's can't be fetched", () => {
  const { page, asked } = open(
    'partner',
    throwError(() => new Error('offline')),
  );
  expect([page.project.isFailed, asked]).toEqual([true, []]);
});
