/*
 * Checks that two listeners of one event end independently of each other.
 */
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { listen } from './listen';

it('ends with its own page, and leaves the page below it listening', () => {
  new VelmorEvent();
  const heard: string[] = [];
  const ends: (() => void)[] = [];
  // Collects the stop functions in the order of listening, so ends[1] belongs to 'above'.
  const page = { onDestroy: (end: () => void) => (ends.push(end), end) };
  for (const name of ['below', 'above']) listen('offline:refresh', () => heard.push(name), page);
  Velmor.events.emit('offline:refresh');
  ends[1]();
  Velmor.events.emit('offline:refresh');
  expect(heard).toEqual(['below', 'above', 'below']);
});
