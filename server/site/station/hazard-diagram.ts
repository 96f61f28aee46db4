/*
 * Renders the safety inspection problems of the first site as an HTML page with one bar per
 * library name, largest group first.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import type { Site } from '../../site';
import { sites } from '../base/organisation';
import { problemsIn } from '../reports/report-figures';

export const SUPERVISION_WEB_APP = '/api/supervision';

/** The start page of the supervision's own web app: the city's safety problems by their kind. */
export function hazardDiagram(site: Site): string {
  const problems = problemsIn(site, { enterpriseId: sites[0].code, batchType: BatchType.SafetyInspection });
  const kinds = groupedBy(problems, ({ check }) => check.libraryName).sort((one, other) => other.length - one.length);
  // Each group is an array, from which its length and first problem are taken. The first group is
  // the longest after sorting, so it sets the full width: with groups of 8 and 4, the second bar
  // is half filled. Without problems no bar is drawn.
  const bars = kinds.map(
    ({ length, 0: { check } }) =>
      `<p>${check.libraryName || '其他'} ${length}处<meter value="${length}" max="${kinds[0].length}"></meter></p>`,
  );
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>隐患图谱</title>
    <style>body { margin: 16px; font: 16px sans-serif } meter { display: block; width: 100%; height: 28px }</style>
    <h3>${sites[0].name}隐患分布</h3>${bars.join('')}`;
}
