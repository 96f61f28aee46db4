/*
 * Checks the path from raw records to the drawn bar: `scoreSet` reduces a list, the component
 * shows the result, and `withSafeDays` joins days to projects. One list serves the first two
 * tests, so a change to its records touches the expectations of both.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { QualityScoreRecord } from '@app/api/v2/reports/quality-score.model';
import { QualityIndexBar } from './quality-index-bar.component';
import { scoreSet, withSafeDays } from './quality-scores';

/**
 * The second composite score, 60, must lose to the first, 85. The score of 0 must end as a dash,
 * like the category without a record.
 */
const list: QualityScoreRecord[] = [
  { bType: 'evaluation', score: 85.256, creationTime: '2026-03-01' },
  { bType: 'totalscore', score: 85, creationTime: '2026-03-02' },
  { bType: 'totalscore', score: 60, creationTime: '2026-03-03' },
  { bType: 'exquisite', score: 0, creationTime: '2026-03-04' },
];

test('the first record of a category counts, and the first of all gives the date', () => {
  expect(scoreSet(list)).toMatchObject({ date: '2026-03-01', score: 85 });
  expect(scoreSet([])).toBeNull();
});

test.each([
  [{ scores: scoreSet(list)!.arr, days: 12 }, '85.0 质量综合|- 渗漏防治|- 精装修|85.26 交付评估|12 安全天数'],
  [{ scores: scoreSet(list)!.arr, hasNames: false }, '85.0|-|-|85.26|0'],
  [{}, '-|-|-|-|0 安全天数'],
  [{ hasSingleDash: true }, '-|0 安全天数'],
])('the bar, case %#', (inputs, expected) => {
  const fixture = TestBed.createComponent(QualityIndexBar);
  Object.assign(fixture.componentInstance, inputs);
  fixture.detectChanges();
  const cells: Element[] = [...fixture.nativeElement.querySelectorAll('.cell')];
  // Runs of whitespace from the template shrink to one space, so a figure and its name compare as
  // one text.
  expect(cells.map((cell) => cell.textContent!.replace(/\s+/g, ' ').trim()).join('|')).toBe(expected);
});

test('safe days find their project by an id that is a text or a number', () => {
  const projects = [{ id: '7' }, { id: '8' }] as Region[];
  const childer = [
    { bId: 7, timeDay: 30, type: 2 },
    { bId: '9', timeDay: 1 },
  ];
  // `toStrictEqual` also rejects keys that are present but undefined, so project 8 has to come
  // back without a `timeDay`.
  expect(withSafeDays(projects, { childer })).toStrictEqual([{ id: '7', timeDay: 30, type: 2 }, { id: '8' }]);
  expect(withSafeDays(projects, null)).toStrictEqual(projects);
});
