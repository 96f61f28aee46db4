/*
 * Drives the page class directly, without rendering its template, through removals, a double tap
 * and the closing answer. The two B entries are equal in content but separate objects, so the test
 * shows that removal goes by identity.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { Navigator } from '@app/core/navigator';
import ProcessSelectComponent from './process-select.page';

it('tells each binding that was taken away once, and the very one that was tapped', () => {
  const close = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: Navigator, useValue: { close } }] });
  const page = TestBed.runInInjectionContext(() => new ProcessSelectComponent());
  const [plaster, paint] = [
    { id: 'p', name: '抹灰' },
    { id: 'q', name: '涂料' },
  ];
  page.sel = ['A', 'B', 'B'].map((buildingId) => ({ ...plaster, buildingId }));
  page.ngOnInit();

  // Both B entries go, yet B is reported once; paint has no building, so taking it back reports
  // nothing.
  page.cancelGx(page.sel[2]);
  page.cancelGx(page.sel[1]);
  page.sell(paint);
  page.sell(paint);
  page.dismiss();

  expect(close).toHaveBeenCalledWith({ selGxs: [page.sel[0]], delGxs: [{ procedureId: 'p', buildingId: 'B' }] });
});
