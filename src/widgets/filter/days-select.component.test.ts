import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { DaysSelectComponent } from './days-select.component';

new VelmorEvent();

it.each([
  ['', [{ selected: 7 }], 0],
  ['10', [{ selected: 10 }], 0],
  ['1.5', [], 1],
  ['-3', [], 1],
])('answers the days before, or the typed number %j when it is whole', (typed, answers, refusals) => {
  const select = new DaysSelectComponent();
  const given: unknown[] = [];
  const refused = vi.fn();
  const stopListening = Velmor.events.on('message:toast', refused);
  select.open(7).subscribe((answer) => given.push(answer));
  select.selectDay(7, false);
  select.inputNumber = typed;
  select.submit();
  stopListening?.();
  expect(given).toEqual(answers);
  expect(refused).toHaveBeenCalledTimes(refusals);
  expect(select.display).toBe(refusals > 0);
});
