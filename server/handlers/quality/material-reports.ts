/*
 * Answers read-only queries about material batches: a reviewer's approval records, the flattened
 * lines of one batch, and a report with line counts. Both lists start from the batches of one
 * site, turn each batch into a row with a computed status, filter on that computed value and only
 * then cut the page. Statuses are bit flags, so a set of results or a filter is a single number
 * that is tested with a bitwise and.
 */
import { siteOf } from '../../../src/api/region-ids';
import {
  ApprovalAction,
  BatchCompletion,
  MaterialResult,
  type MaterialReportRow,
} from '../../../src/api/v2/materials/material.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { linesOf, UNFINISHED } from '../../../src/material/store/result-rules';
import { answers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { membershipOf } from '../../site/base/people';
import { materialBatches, type MaterialBatch } from '../../site/quality/material-batches';

const { Pass, Fail, TestPending, Testing, SentBack, Exchanged, Concession, Reported } = MaterialResult;

/**
 * A field that is not set becomes NaN in Number, and NaN & results is 0, so such a line matches no
 * set of results.
 */
const count = (batch: MaterialBatch, results: number, field: 'status' | 'superStatus' | 'partyStatus' = 'status') =>
  linesOf(batch).filter((line) => Number(line[field]) & results).length;

/** The newest first. */
const batchesOf = (site: Site, enterpriseId: string) =>
  site
    .get(materialBatches)
    .all(({ regionId }) => regionId.startsWith(siteOf(enterpriseId)))
    .sort((a, b) => b.creationTime.localeCompare(a.creationTime));

/** A batch comes up for review when its acceptor is done with it. A reviewer rejects it by refusing a line. */
function reviewOf(batch: MaterialBatch, party: 'super' | 'party'): number {
  // The 0 for a batch with unfinished lines has no bit set, so the approval list drops it under
  // whatever Action is asked, even under the default -1.
  if (!batch[`${party}Date`]) return count(batch, UNFINISHED) ? 0 : ApprovalAction.Submitted;
  // Reads the party's own status field and not `status`, so the two reviewers can come to
  // different answers on one batch.
  return count(batch, SentBack | Exchanged, `${party}Status`) ? ApprovalAction.Rejected : ApprovalAction.Passed;
}

function summaryOf({ materialAcceptance }: MaterialBatch): string {
  // The Set names a material once, in the order of first appearance: 钢筋, 水泥, 钢筋 gives 钢筋、水泥进场验收.
  const names = new Set(materialAcceptance.map(({ materialName }) => materialName));
  return `${[...names].join('、')}进场验收`;
}

function reportRow(batch: MaterialBatch): MaterialReportRow {
  const { materialAcceptance, ...fields } = batch;
  // A batch without lines has no unfinished ones, so the two dates alone decide whether it is
  // done.
  const isDone = !count(batch, UNFINISHED) && batch.superDate && batch.partyDate;
  return {
    ...fields,
    total: linesOf(batch).length,
    hg: count(batch, Pass),
    bhg: count(batch, Fail | SentBack | Exchanged | Concession),
    sjz: count(batch, TestPending | Testing | Reported),
    status: isDone ? BatchCompletion.Done : BatchCompletion.Open,
  };
}

/** An id stands for everything below it too. */
const isAmong = (id: string, asked = '') => asked.split(',').some((start) => id.startsWith(start));

export default answers({
  /** The owner sees his own reviews, everybody else the supervision's. */
  'material.queryMaterialBatchApprovalRecord': ({ enterpriseId, Action, Skip, Limit }, { site, user }) => {
    const party = membershipOf(siteOf(enterpriseId), user).type === EnterpriseType.Developer ? 'party' : 'super';
    const records = batchesOf(site, enterpriseId).map((batch) => {
      const { id, regionName, creationTime, creatorUserName } = batch;
      return { id, regionName, creationTime, creatorUserName, text: summaryOf(batch), status: reviewOf(batch, party) };
    });
    // Filtering comes before paging, or Skip and Limit would count records that are not shown.
    return page(
      records.filter(({ status }) => status & Number(Action ?? -1)),
      Skip,
      Limit,
    );
  },

  'material.getMaterialAcceptanceBatchDetails': ({ batchId }, { site }) => {
    const batch = site.get(materialBatches).find(batchId);
    if (!batch) throw new Refusal(404, '材料验收批不存在');
    // The record's id overwrites the line's after the spread, so the line's own lives on as
    // detailsId. Numbering follows the flattening and runs across records: two records with 2 and
    // 3 lines give rows 1 to 5.
    return batch.materialAcceptance
      .flatMap(({ id, materialName, brandName, approachDetails }) =>
        approachDetails.map((line) => ({ ...line, id, detailsId: line.id, materialName, brandName })),
      )
      .map((detail, index) => ({ ...detail, rowNumber: index + 1 }));
  },

  'material.queryMaterialAcceptanceBatchReport': (
    { enterpriseId, MaterialId, RegionId, Status, Skip, Limit },
    { site },
  ) => {
    // An absent filter becomes one empty prefix, with which each id starts. The material filter
    // picks whole batches, so the counts also cover lines of other materials; a batch without
    // material records is dropped even when no material is asked for.
    const rows = batchesOf(site, enterpriseId)
      .filter(({ regionId }) => isAmong(regionId, RegionId))
      .filter(({ materialAcceptance }) => materialAcceptance.some(({ materialId }) => isAmong(materialId, MaterialId)))
      .map(reportRow)
      .filter(({ status }) => status! & Number(Status ?? -1));
    return page(rows, Skip, Limit);
  },
});
