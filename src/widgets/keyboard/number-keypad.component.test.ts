/*
 * Sends keys to a keypad made without rendering its template, and reads the outcome from the
 * record that it edits in place.
 */
import { NumberKeypadComponent } from './number-keypad.component';

it('keeps the number as text and below its limit', () => {
  const line = { receiveNumber: 1 as number | string };
  const keypad = Object.assign(new NumberKeypadComponent(), { model: line, filed: 'receiveNumber', max: '10' });
  keypad.onKey('0');
  expect(line.receiveNumber).toBe('10');
  // Another 0 would make 100, which is above 10, so the field keeps the text it had.
  keypad.onKey('0');
  expect(line.receiveNumber).toBe('10');
  keypad.onKey('x');
  keypad.onKey('+/-');
  expect(line.receiveNumber).toBe('-1');
});

it('lets go of the record when it closes', () => {
  const line = { number: '5' };
  const keypad = Object.assign(new NumberKeypadComponent(), { model: line, showKey: true });
  keypad.onKey(null);
  keypad.onKey('7');
  expect(keypad.showKey).toBe(false);
  expect(line).toEqual({ number: '5' });
});
