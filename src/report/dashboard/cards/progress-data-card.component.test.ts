/*
 * Renders a score card and reads back its figures, classes and bar heights, once with scores and
 * once without data.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { ProgressDataCardComponent } from './progress-data-card.component';

function card(data?: ProgressDataCardComponent['data']): HTMLElement {
  const fixture = TestBed.createComponent(ProgressDataCardComponent);
  fixture.componentRef.setInput('data', data);
  fixture.detectChanges();
  return fixture.nativeElement;
}

test('80 is up to standard, and 0 is no score', () => {
  // 79.99 falls just short of 80, and 0 is falsy, so it gets a dash without class or bar.
  const arr = [100, 80, 79.99, 0].map((scores) => ({ name: '', scores }));
  const shown = card({ name: '花园', score: 85, date: '2026-03-05T00:30:00', arr });
  const figures = [...shown.querySelectorAll('.scores b')];
  // The first figure is the composite score, which has no bar.
  expect(figures.map((one) => [one.textContent!.trim(), one.className, one.querySelector('i')?.style.height])).toEqual([
    ['85.00', 'standard', undefined],
    ['100.00', 'standard', '100px'],
    ['80.00', 'standard', '80px'],
    ['79.99', 'unstandard', '79.99px'],
    ['-', '', undefined],
  ]);
  expect(shown.textContent).toContain('更新于 2026年03月05日');
});

test('a card without data keeps its title row', () => {
  expect(card().textContent!.replace(/\s/g, '')).toBe('第三方暂无评分');
});
