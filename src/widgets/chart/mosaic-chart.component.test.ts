/*
 * Feeds taps to a `MosaicChart` under a fake clock and checks which of them it passes on.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { MosaicChart } from './mosaic-chart.component';
import { mosaicGrid } from './mosaic-grid';

afterEach(() => vi.useRealTimers());

it('passes over taps for two seconds after one that counted', () => {
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(MosaicChart);
  const floors = [{ children: [{ id: 'a' }, { id: 'b' }] }];
  fixture.componentInstance.grid = mosaicGrid(floors, [''], { label: String, judge: () => ({ state: 0 }) });
  const tapped: unknown[] = [];
  fixture.componentInstance.tapped.subscribe(({ room }) => tapped.push(room.id));

  // Pauses add up, so the taps come at 0, 1999 and 2000 ms. The refused tap at 1999 doesn't
  // restart the pause, and at exactly 2000 a tap counts again. Column 0 is the empty one, so a is
  // at x 1 and b at x 2.
  for (const [pause, x] of [
    [0, 1],
    [1999, 1],
    [1, 2],
  ]) {
    vi.advanceTimersByTime(pause);
    fixture.debugElement.query(By.css('chart-view')).triggerEventHandler('tapped', { item: [x, 0, 0] });
  }
  expect(tapped).toEqual(['a', 'b']);
});
