/*
 * Pins down which pair of checks `rateLead` compares and how `coincidence` picks between first and
 * last rates. Numbers are compared as two-decimal strings where subtraction would leave rounding
 * errors.
 */
import { expect, test } from 'vitest';
import { batch } from '../records/sample-records';
import { coincidence, rateLead } from './coincidences';

/**
 * Completes the field names: `superLast` with the default suffix becomes `superLastResultPercent`.
 */
const rated = (rates: Record<string, number>, suffix = 'ResultPercent') =>
  batch([], Object.fromEntries(Object.entries(rates).map(([name, rate]) => [name + suffix, rate])));

// In the second row the last super and main rates select the first case; its party rate is
// missing, so the result is undefined although a later case would fit.
test.each([
  [{ superLast: 0.9, mainLast: 0.8, partyLast: 0.85 }, '0.05'],
  [{ superLast: 0.9, mainLast: 0.8, partyFirst: 0.9, superFirst: 0.5 }, undefined],
  [{ superLast: 0.9, mainFirst: 0.7, partyFirst: 0.8, partyLast: 1 }, '0.10'],
  [{ superFirst: 0.7, partyFirst: 0.8, partyLast: 1 }, '0.30'],
  [{ superFirst: 0.8, partyFirst: 0.8 }, '0.00'],
  [{ superFirst: 0.9, partyFirst: 0.8, thirdFirst: 1 }, undefined],
  [{ partyLast: 0.6, thirdLast: 1, partyFirst: 0.8, thirdFirst: 0.9 }, '0.40'],
  [{ partyFirst: 0.8, thirdFirst: 0.9, superFirst: 0 }, '0.10'],
])('the lead of %j', (rates, lead) => expect(rateLead(rated(rates), 'rate')?.toFixed(2)).toBe(lead));

test('the control items have rates of their own', () => {
  const checked = rated({ superControlFirst: 0.5, partyControlFirst: 1 }, 'Percent');
  expect([rateLead(checked, 'controlRate'), rateLead(checked, 'rate')]).toEqual([0.5, undefined]);
});

// A last rate of 0 gives way to the first one: 1 against 0.75 makes 0.75.
test.each([
  [{ partyFirst: 0.5, partyLast: 0.8, superFirst: 0.1, superLast: 0.9 }, '0.90'],
  [{ partyFirst: 1, partyLast: 0, superFirst: 0.75 }, '0.75'],
  [{ superFirst: 1, mainFirst: 1 }, undefined],
])('the coincidence of %j', (rates, value) => expect(coincidence(rated(rates))?.toFixed(2)).toBe(value));
