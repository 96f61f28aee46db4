/*
 * Checks which name a code of a kind gets, from built-in names and from configuration that
 * overrides them. The number in "enum:type:1" is the kind: code 1 of kind 4 ignores that entry.
 */
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { CodeNamePipe } from './code-name.pipe';

it.each([
  [{}, 1, 1, '质量实测'],
  [{}, 3, 1, '其它'],
  [{}, 2, 3, '其它'],
  [{}, 1, 5, '其它'],
  [{ 'biz256:title': '日常巡检' }, 256, 1, '日常巡检'],
  [{ 'party:name': '业主' }, 64, 4, '业主'],
  [{ 'enum:type:1': (code: number) => (code === 1 ? '实测' : '') }, 1, 1, '实测'],
  [{ 'enum:type:1': (code: number) => (code === 1 ? '实测' : '') }, 512, 1, '安全巡检'],
  [{ 'enum:type:1': { 1: '实测' } }, 1, 1, '实测'],
  [{ 'enum:type:1': { 1: '实测' } }, 1, 4, '监理单位'],
])('with configuration %o, code %i of kind %i is %s', (config, code, kind, name) => {
  // The configuration is shared, so each row starts with a new one and inherits no names.
  Velmor.config = new AppConfig();
  Velmor.config.set(config);
  expect(new CodeNamePipe().transform(code, kind)).toBe(name);
});
