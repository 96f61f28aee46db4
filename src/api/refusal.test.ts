/*
 * Pins down which answers make `throwIfRefused` throw: a `code` of 1024 passes for want of a
 * `msg`, '500' for being a string.
 */
import { throwIfRefused } from './refusal';

it.each<[unknown, boolean]>([
  [false, true],
  [{ code: 400, msg: '' }, true],
  [' <!doctype html>', true],
  ['', false],
  [null, false],
  [0, false],
  ['保存成功', false],
  [{ code: 200, msg: '成功' }, false],
  [{ id: 'a', code: 1024 }, false],
  [{ code: '500', msg: '编号' }, false],
])('%j is a refusal: %s', (answer, isRefusal) => {
  const check = expect(() => throwIfRefused(answer));
  (isRefusal ? check : check.not).toThrow();
});
