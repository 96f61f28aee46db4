/*
 * Sends two clicks in a row through the document's capturing listener and counts whether the
 * second reaches the sheet.
 */
import { dropDoubledTaps } from './doubled-taps';

it.each([
  ['the second half of a doubled tap', '#page', 10, 1, false],
  ['a tap elsewhere', '#page', 90, 1, true],
  ['a doubled tap within it', '#sheet', 10, 1, true],
  ['a click by the keyboard', '#page', 10, 0, true],
])('of what has just opened, %s arrives: %s', (_, first, clientX, detail, arrives) => {
  document.body.innerHTML = '<div id="page"></div><div id="sheet" class="over"></div>';
  dropDoubledTaps('.over');
  const click = (on: string, init: MouseEventInit) =>
    document.querySelector(on)!.dispatchEvent(new MouseEvent('click', { bubbles: true, clientY: 10, ...init }));
  const heard = vi.fn();
  // Both clicks follow within moments, so place, target and detail decide: from x 10 to 90 is 80
  // pixels, beyond the 30 allowed.
  click(first, { clientX: 10, detail: 1 });
  // Added after the first click, which in the third row lands on the sheet too and mustn't count.
  document.querySelector('#sheet')!.addEventListener('click', heard);
  click('#sheet', { clientX, detail });
  expect(heard).toHaveBeenCalledTimes(Number(arrives));
});
