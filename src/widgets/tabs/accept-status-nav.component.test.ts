/*
 * Drives the tab bar by direct calls, without rendering it, and records the form callback and the
 * output in one array, so that their order is checked as well.
 */
import { expect, test } from 'vitest';
import { AcceptStatusNavComponent } from './accept-status-nav.component';

test('only a tap on another tab is told, and a model writes only the known captions', () => {
  const bar = new AcceptStatusNavComponent();
  const told: string[] = [];
  bar.change.subscribe((value) => told.push(value));
  bar.registerOnChange((value) => told.push(`model ${value}`));

  bar.setValue('已验');
  bar.setValue('已验');
  bar.writeValue('已验');
  expect(bar.value).toBe('全部');
  bar.items = ['已验', '未验'];
  bar.writeValue('已验');
  expect(bar.value).toBe('已验');
  expect(told).toEqual(['model 已验', '已验']);
});
