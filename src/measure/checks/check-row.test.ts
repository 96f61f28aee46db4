/*
 * Runs three kinds of row against real records and checks that unticking empties the points and
 * ticking again restores them. The tests call the row's methods directly and then read the texts
 * in the shared `value`, which is where a row leaves its results.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { testSelection } from '../entry/test-selection';
import type { CheckRow } from './check-row';
import { MeasureBatchsChecksToggleComponent } from './measure-batchs-checks-toggle.component';
import { MeasureBatchsChecksValuesExtComponent } from './measure-batchs-checks-values-ext.component';
import { MeasureBatchsChecksValuesComponent } from './measure-batchs-checks-values.component';

function ticked<Row extends CheckRow>(type: Type<Row>) {
  // Stands for the user's answer: a confirmation stays open until the test sends true through it.
  const agreed = new Subject<true>();
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: { confirm: () => agreed } }] });
  const { local, data } = testSelection([{ measurementsNumber: 2 }, {}]);
  const [value, otherValue] = data.targetValues;
  const fixture = TestBed.createComponent(type);
  // All inputs are set before the one `detectChanges`, so `ngOnChanges` sees them together, as it
  // would for a new value that arrives with its tick.
  const give = (inputs: object) => {
    for (const [name, input] of Object.entries(inputs)) fixture.componentRef.setInput(name, input);
    fixture.detectChanges();
  };
  give({ checked: true, local, target: data.event.targets[0], value });
  const texts = () => value.values.map(({ values }) => values.join());
  return { row: fixture.componentInstance, value, otherValue, give, texts, agreed };
}

it('a target that is ticked again is judged as it was', () => {
  const { row, value, texts } = ticked(MeasureBatchsChecksToggleComponent);
  row.toggle();
  expect([texts(), value.result]).toEqual([['4'], 4]);
  row.change();
  expect(texts()).toEqual([]);
  row.change();
  expect([texts(), value.result]).toEqual([['4'], 4]);
});

it('values come back with the tick, but never into the value of another batch', () => {
  const { row, otherValue, give, texts } = ticked(MeasureBatchsChecksValuesComponent);
  row.setValue(1, '5');
  row.change();
  expect(texts()).toEqual([]);
  row.change();
  // The new value arrives with the tick off, which throws away the points set aside. Ticking next
  // must therefore leave the other value with its two empty points, while the first keeps its 5.
  give({ checked: false, value: otherValue });
  give({ checked: true });
  expect([texts(), otherValue.values.map(({ values }) => values.join())]).toEqual([
    ['', '5'],
    ['', ''],
  ]);
});

it('a measured value comes back with its tick, and is undone only after the user has agreed', () => {
  const { row, value, texts, agreed } = ticked(MeasureBatchsChecksValuesExtComponent);
  expect(row.isMeasured).toBe(false);
  row.isMeasured = true;
  row.setValue(0, '3.5');
  // Only asks at this point: the 3.5 must still be there, and must also survive a tick taken off
  // and put back while the question is open. The points go once `agreed` emits.
  row.isMeasured = false;
  expect([texts(), value.rate]).toEqual([['3.5', '✔'], 1]);
  row.change();
  expect(texts()).toEqual([]);
  row.change();
  expect(texts()).toEqual(['3.5', '✔']);
  agreed.next(true);
  expect([texts(), row.isMeasured]).toEqual([[], false]);
});
