/*
 * Checks that the pick survives the way from the page to the filter and back. The page is created
 * without rendering its template, with a fake Api and Dialogs, while the popover runs the real
 * filter component on the parameters it receives.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { ContrastFilterComponent } from '@app/widgets/popover/contrast-filter.component';
import CompareTotalReportComponent from './compare-total-report.page';

it('shows the companies that are ticked now, and all when none is', () => {
  Velmor.config = new AppConfig();
  const companies = ['a', 'b', 'c'].map((id) => ({ level: 1, enterpriseId: id, enterpriseName: id }));
  const popover = vi.fn();
  const reports = { measurementCompare: () => of(companies) };
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { reports } },
      { provide: Dialogs, useValue: { popover } },
    ],
  });
  const page = TestBed.runInInjectionContext(() => new CompareTotalReportComponent());
  // Called by hand, as no fixture does it here. The fake request answers synchronously, so the
  // rows are there before the first tap.
  page.ngOnInit();

  const tap = (...names: string[]) => {
    popover.mockImplementation((_event, _filter, params) => {
      const filter = Object.assign(new ContrastFilterComponent(), params);
      filter.ngOnInit();
      // Flips the tick like a user's tap instead of setting it, so the result depends on what was
      // ticked before.
      for (const entry of filter.entries) if (names.includes(entry.name)) entry.checked = !entry.checked;
      return of({ libraries: filter.entries });
    });
    page.presentPopover(new Event('click'));
    return page.filterList.map(({ name }) => name);
  };
  // The calls build on each other. Ticking c and a gives a, c; then a goes off and b comes on,
  // giving b, c; then both go off and nothing is left, which the page shows as all companies.
  expect([tap('c', 'a'), tap('a', 'b'), tap('b', 'c')]).toEqual([['a', 'c'], ['b', 'c'], []]);
});
