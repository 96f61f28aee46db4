/*
 * Checks how the day picker answers, refuses and clears typed numbers, by calling its methods
 * directly without rendering the template. Refusals are counted by listening for the toast event,
 * and each listener is removed before the expectations, so that a failure does not leave it behind
 * for the next case.
 */
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { DaysSelectComponent } from './days-select.component';

new VelmorEvent();

it.each([
  ['', [{ selected: 7 }], 0],
  ['10', [{ selected: 10 }], 0],
  ['1.5', [], 1],
  ['-3', [], 1],
  ['0', [], 1],
])('answers the days before, or the typed number %j when it is whole', (typed, answers, refusals) => {
  const select = new DaysSelectComponent();
  const given: unknown[] = [];
  const refused = vi.fn();
  const stopListening = Velmor.events.on('message:toast', refused);
  select.open(7).subscribe((answer) => given.push(answer));
  // Does what focusing the field does: the earlier 7 stays selected, but a typed number now takes
  // precedence.
  select.selectDay(7, false);
  select.inputNumber = typed;
  select.submit();
  stopListening?.();
  expect(given).toEqual(answers);
  expect(refused).toHaveBeenCalledTimes(refusals);
  // A refusal keeps the sheet open, an answer closes it.
  expect(select.display).toBe(refusals > 0);
});

it('forgets the number that was typed for another record', () => {
  const select = new DaysSelectComponent();
  // 10 is no preset and so lands in the field, 7 is one and empties it again, and the empty value
  // completes without an answer.
  const answers = [10, 7, ''].map((days) => {
    let answer: unknown;
    select.open(days).subscribe(({ selected }) => (answer = selected));
    select.submit();
    return answer;
  });
  expect(answers).toEqual([10, 7, undefined]);
});

it.each([
  ['1.5', 15, 1],
  ['天', '', 1],
  ['007', 7, 0],
])('keeps of %j the digits %j as they are typed, and objects once', (typed, days, refusals) => {
  // The notice waits 300 ms, so the clock is faked to run it at once.
  vi.useFakeTimers();
  const select = Object.assign(new DaysSelectComponent(), { keepsDigits: true });
  const refused = vi.fn();
  const stopListening = Velmor.events.on('message:toast', refused);
  // Two separate fields, since `type` writes the kept digits back into the one it gets. Both fall
  // within one wait and give a single notice.
  for (const field of [{ value: typed }, { value: typed }]) select.type(field);
  vi.runAllTimers();
  vi.useRealTimers();
  stopListening?.();
  expect([select.inputNumber, refused.mock.calls.length]).toEqual([days, refusals]);
});
