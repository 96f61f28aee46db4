import { EMPTY, of, Subject, throwError, type Observable } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { VelmorEvent } from '@app/core/velmor-event';
import type { FoundDevice } from '../store/local-danger';
import { ChipDesk } from './chip-desk';

const device = { id: 'crane' } as SafetyDevice;

describe('ChipDesk', () => {
  beforeAll(() => {
    new VelmorEvent();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
  });

  it.each<[string, Observable<FoundDevice>]>([
    ['the page of a known chip', of(device)],
    ['the question about a bound chip', of({ r: device, new: true })],
    ['the question about a new chip', of(null)],
  ])('drops reads until %s has closed, in whatever way', (_, found) => {
    const shown = new Subject<true>();
    const find = vi.fn(() => found);
    const desk = new ChipDesk(
      { confirm: () => shown, prompt: () => EMPTY },
      { find, known: () => shown, bind: () => EMPTY },
    );
    desk.take({ string: '1' });
    desk.take({ string: '2' });
    shown.complete();
    desk.take({ string: '3' });
    expect(find.mock.calls).toEqual([['1'], ['3']]);
  });

  it('is free again after a look-up has failed', () => {
    const host = { find: () => throwError(() => 'unreadable'), known: () => EMPTY, bind: () => EMPTY };
    const desk = new ChipDesk({ confirm: () => EMPTY, prompt: () => EMPTY }, host);
    desk.take({ string: '1' });
    expect(desk.isDoing).toBe(false);
  });
});
