/*
 * Drives `MeasureBatchsForms` without its template, on a real selection with its real steps, while
 * the dialogs, the local writing and the server's values are replaced. Each test starts from
 * `pileForm`, which opens the form, reports no photos for each step and chooses a pile type. The
 * tests then call the methods that the page would call, and judge them by the records that were
 * written and by what is left in the selection.
 */
import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EMPTY, firstValueFrom, of, throwError } from 'rxjs';
import type { LibraryExtendField, MatterRecord } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { VelmorEvent } from '@app/core/velmor-event';
import { testSelection } from '../entry/test-selection';
import { MeasureBatchsForms } from './measure-batchs-forms.component';

new VelmorEvent();

/** Steps 0 and 1 are those of a bored pile, step 2 of a driven one. The selection's region is the pile by now. */
function pileForm() {
  // Step 0 needs two photos. The others name no number, so a count of 0 already gives them a
  // result, though not yet a point.
  const rules = [{ extend: '灌注桩', flags: 2 }, { extend: '灌注桩' }, { extend: '管桩' }];
  const { local, data } = testSelection(rules, RegionType.Pile);
  const [entry] = data.matter.libraries;
  // 两倍 stands before 面积, on which it depends, so one round of `computeFields` is not enough for
  // it.
  const fields = [
    { name: '类型', type: 'field', bind: 'aliasName' },
    { name: '两倍', type: 'number', formula: '{面积} * 2' },
    { name: '边', type: 'number' },
    { name: '号', type: 'number', bind: 'name' },
    { name: '面积', type: 'number', formula: '{边} * {边}' },
    { name: '压力', type: 'number', extend: ['管桩'] },
  ].map((field): LibraryExtendField => ({ btype: 1, ...field }));
  // The selection and the library's entry share one object, because `cancel` finds the form to
  // remove by identity.
  entry.libraryExtends = [(data.libExtend = { geomeryPointId: 'pile', name: '7', fields })];
  data.marker = { id: 'pile', latlng: [-1, 2], tag: {} };
  // Only the selected region becomes the pile. The entry must still be found through the region of
  // the target values.
  data.event.region = { ...data.event.region, id: 'pile' };
  // Another pile's point in step 2 shows whether withdrawing and pruning keep to the current
  // point.
  local.newTargetValuePoint(data.targetValues[2], 'neighbour', '');
  local.config.forms = true;

  const written: MatterRecord[] = [];
  // Cloned at the time of writing, since the form goes on changing the same points and fields
  // afterwards.
  const write = vi.spyOn(local.matters, 'addOrUpdate').mockImplementation((matter) => {
    written.push(structuredClone(matter));
    return of(matter);
  });
  vi.spyOn(local.remoteValues, 'findAll').mockReturnValue(of([]));
  // An empty `confirm` stands for declining, which `save` turns into false.
  const dialogs = { choose: () => of('灌注桩'), confirm: () => EMPTY, showLoading: () => vi.fn(), toast: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: Dialogs, useValue: dialogs },
      { provide: Navigator, useValue: {} },
      { provide: ElementRef, useValue: { nativeElement: document.createElement('div') } },
    ],
  });
  // The field initialisers call `inject`, so the class has to be created in an injection context.
  // Angular sets no inputs here, hence the assignment and the call of `initEvent` by hand.
  const form = Object.assign(
    TestBed.runInInjectionContext(() => new MeasureBatchsForms()),
    { local, data },
  );
  form.initEvent();
  for (const step of form.targets) form.imagesLength(0, step);
  form.selected(fields[0]);
  const saved = () =>
    written
      .at(-1)!
      .libraries[0].targets.map(({ targetId, values }) => `${targetId}:${values.map((one) => one.geomeryPointId)}`);
  return { form, fields, data, written, write, saved, dialogs };
}

it('saves the steps of the chosen type, and leaves those of other piles alone', async () => {
  const { form, data, saved, written } = pileForm();
  // Who only looks at a pile has done none of its steps, nor those that need no photo.
  expect(data.targetValues.slice(0, 2).map(({ values }) => values)).toEqual([[], []]);
  expect(await firstValueFrom(form.save())).toBe(true);
  expect(saved()).toEqual(['t1:pile', 't2:neighbour']);
  expect(written[0].libraries[0].libraryExtends![0].aliasName).toBe('灌注桩');

  // Two photos reach the limit of step 0, so `count` adds its point at once and the next save no
  // longer prunes the step.
  form.imagesLength(2, form.targets[0]);
  await firstValueFrom(form.save());
  expect(saved()).toEqual(['t0:pile', 't1:pile', 't2:neighbour']);
});

it('does no step anew that the server has', async () => {
  const { form, saved } = pileForm();
  for (const step of form.targets) step.disable = true;
  await firstValueFrom(form.save());
  expect(saved()).toEqual(['t2:neighbour']);
  // New photos add a point even to a step that the server has; only `complete` passes over such
  // steps.
  form.imagesLength(2, form.targets[0]);
  await firstValueFrom(form.save());
  expect(saved()).toEqual(['t0:pile', 't2:neighbour']);
});

it('writes nothing when the warning about too few photos is declined', async () => {
  const { form, written } = pileForm();
  // One photo of two leaves `result` at 0, which is what raises the warning.
  form.imagesLength(1, form.targets[0]);
  expect([await firstValueFrom(form.save()), written]).toEqual([false, []]);
});

it('says when it could not save, and saves at the next try', async () => {
  const { form, write, dialogs } = pileForm();
  write.mockReturnValueOnce(throwError(() => 'full'));
  expect([await firstValueFrom(form.save()), await firstValueFrom(form.save())]).toEqual([false, true]);
  expect(dialogs.toast).toHaveBeenCalledOnce();
});

it('a cancelled new pile leaves neither form nor points, and is asked for its type again', () => {
  const { form, data, saved, written } = pileForm();
  // As the list of piles does with the answer.
  data.libExtend!.aliasName = data.marker!.tag.extend = '灌注桩';
  form.cancel();
  expect([saved(), written[0].libraries[0].libraryExtends, data.libExtend]).toEqual([['t2:neighbour'], [], undefined]);
  expect(data.marker!.tag.extend).toBeUndefined();
});

it('a cancelled change of a saved pile leaves what was saved', async () => {
  const { form, data, saved } = pileForm();
  // Looked up anew each time: `cancel` puts the copied fields into the form, and a field held from
  // before would still say 99.
  const edge = () => data.libExtend!.fields!.find(({ name }) => name === '边')!;
  edge().value = '3';
  await firstValueFrom(form.save());
  // Opened again, step 1 has a point, so the form counts as saved and is copied for `cancel`.
  form.initEvent();
  edge().value = '99';
  form.cancel();
  expect([edge().value, data.libExtend!.aliasName, saved()]).toEqual(['3', '灌注桩', ['t1:pile', 't2:neighbour']]);
});

it('computes while a field is typed, and leads neither into a bound field nor into that of another type', () => {
  const { form, fields } = pileForm();
  form.showborad(fields[2]);
  for (const key of ['+/-', '3', null]) form.onKey(key);
  // With 3 typed, the first round makes 面积 9 and the second makes 两倍 18.
  expect(fields.map(({ value }) => value)).toEqual(['灌注桩', 18, '3', '7', 9, undefined]);
  expect(form.showKeyborad).toBe(false);
});
