/*
 * Checks when the picker asks for tips and when it shows them. The page is created without its
 * template, so the tests call its lifecycle hooks themselves, and a fake clock lets the typing
 * pause pass at once.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { GeocodingService } from './geocoding.service';
import LocationPickerPage from './location-picker.page';

describe('LocationPickerPage', () => {
  const tip = { location: '114.05,22.54', name: '医院' };
  const tips = vi.fn();
  let page: LocationPickerPage;

  const type = (text: string) => {
    page.outs(text);
    // As long as the page's debounce; with less, the search would not have begun when the test
    // looks.
    vi.advanceTimersByTime(1000);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    tips.mockReset().mockReturnValue(of([tip]));
    TestBed.configureTestingModule({
      providers: [
        { provide: Navigator, useValue: {} },
        { provide: Dialogs, useValue: { toast: () => undefined } },
        { provide: GeocodingService, useValue: { tips } },
      ],
    });
    page = TestBed.runInInjectionContext(() => new LocationPickerPage());
    page.ngOnInit();
  });

  afterEach(() => {
    page.ngOnDestroy();
    vi.useRealTimers();
  });

  it('asks once for the text whose tips it lists', () => {
    type('医院');
    type('医院');
    expect(tips).toHaveBeenCalledTimes(1);
    expect(page).toMatchObject({ show: true, data: [tip] });
  });

  it('asks again for a text whose search failed', () => {
    // Fails just the first call; the second gets the tip set up in beforeEach.
    tips.mockReturnValueOnce(throwError(() => new Error('offline')));
    type('医院');
    expect(page.show).toBe(false);
    type('医院');
    expect(page).toMatchObject({ show: true, data: [tip] });
  });
});
