/*
 * Checks the standing of a batch together with the builder's latest rate, as the two read the same
 * fields differently.
 */
import { expect, it } from 'vitest';
import type { PartyChecks } from '@app/api/v2/checks/acceptance-batch.model';
import { latestPercent, standingOf } from './pass-rates';

// A last rate of 0 counts only with a last result: without one, the first rate's 50 remains.
// Failure outweighs both parties' rates.
it.each<[PartyChecks, string | undefined, string]>([
  [{}, undefined, ''],
  [{ mainFirstResultPercent: 0 }, undefined, '0'],
  [{ mainFirstResultPercent: 0.5, mainLastResultPercent: 0 }, '施工', '50'],
  [{ mainFirstResultPercent: 0.5, mainLastResultPercent: 0, mainLastResult: '4' }, '施工', '0'],
  [{ superFirstResultPercent: 1 }, '监理', ''],
  [{ mainFirstResultPercent: 0.5, mainLastResultPercent: 0.85666, superFirstResultPercent: 1 }, '监理/施工', '85.67'],
  [{ mainFirstResultPercent: 1, superFirstResultPercent: 1, superLastResult: '4' }, '不合格', '100'],
])('%j stands as %s, and the builder has found "%s"', (batch, label, rate) => {
  expect([standingOf(batch)?.label, latestPercent(batch, 'main')]).toEqual([label, rate]);
});
