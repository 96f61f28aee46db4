/*
 * Drives the page as a plain class, without its template, against a stub of `Api` that answers at
 * once, so results can be read right after a call. `ngOnInit` does not run here, so the requests
 * counted come from `filter` and `clear` alone.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import WeakTargetReportComponent from './weak-target-report.page';

// Both ends of the range belong to it, a bound of 0 or null is open, and a result without bounds
// lifts the range.
it.each([
  [{ minPercent: 60, maxPercent: 80 }, [0.6, 0.8]],
  [{ minPercent: 60, maxPercent: 0 }, [0.6, 0.8, 1]],
  [{ minPercent: null, maxPercent: 57 }, [0, 0.57]],
  [{ region: [[]] }, [0, 0.57, 0.6, 0.8, 1]],
])('after the filter %j lists the pass rates %j, of the region chosen before', (result, rates) => {
  const items = [0, 0.57, 0.6, 0.8, 1].map((qualifiedRate) => ({ qualifiedRate }));
  TestBed.configureTestingModule({
    providers: [{ provide: Api, useValue: { reports: { batchWeakSpotTarget: () => of({ items }) } } }],
  });
  const page = TestBed.runInInjectionContext(() => new WeakTargetReportComponent());
  // Sets a place and a minimum that only the rate 1 meets, so the next filter must keep the first
  // and replace the second.
  page.filter({ region: [[{ id: 'floor' }], []], minPercent: 99 });
  page.filter(result);
  expect(page.shown.value.map(({ qualifiedRate }) => qualifiedRate)).toEqual(rates);
  expect(page.regionId).toBe('floor');
});

it('asks for all businesses again when the last one is unticked', () => {
  const batchWeakSpotTarget = vi.fn((_enterprise: string, _batchType?: number) => of({ items: [] }));
  TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: { reports: { batchWeakSpotTarget } } }] });
  const page = TestBed.runInInjectionContext(() => new WeakTargetReportComponent());
  // Three filters make two requests: 256 asks, the first null asks because a business was set, the
  // second finds nothing to undo.
  for (const types of [256, null, null]) page.filter({ types });
  expect(batchWeakSpotTarget.mock.calls.map(([, batchType]) => batchType)).toEqual([256, undefined]);
});

it('forgets the chosen place only when the filter is cleared', () => {
  const batchWeakSpotTarget = vi.fn((..._: unknown[]) => of({ items: [] }));
  TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: { reports: { batchWeakSpotTarget } } }] });
  const page = TestBed.runInInjectionContext(() => new WeakTargetReportComponent());
  page.filter({ region: [[{ id: 'floor', name: '' }]], maxPercent: 90 });
  expect(page.isClear).toBe(true);
  page.clear();
  // Argument 2 of the request is the region id.
  expect([page.isClear, batchWeakSpotTarget.mock.lastCall![2]]).toEqual([false, undefined]);
});
