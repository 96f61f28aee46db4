/*
 * Serves the material catalogues, hands out acceptance batches and stores them when they are sent
 * back. An upload goes one of two ways: a reviewing role merges only its own fields into a stored
 * batch, while everybody else writes whole records. Download and upload use the same role table,
 * so the review date that an upload sets is also what takes the batch off that reviewer's next
 * download.
 */
import { siteOf } from '../../../src/api/region-ids';
import { MaterialResult, type MaterialAcceptanceRecord } from '../../../src/api/v2/materials/material.model';
import { materialRole, type RoleFields } from '../../../src/material/store/material-config';
import { getStatus, linesOf } from '../../../src/material/store/result-rules';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import { membershipOf, type Person } from '../../site/base/people';
import { materialBatches, type MaterialBatch } from '../../site/quality/material-batches';
import { materialConfig } from '../../site/quality/material-config';
import { contractBrands, contractModels, deliveryNoteLines, materialCategories } from '../../site/quality/materials';

/** What was accepted by concession is reviewed like what has passed. */
function resultOf({ materialAcceptance }: MaterialAcceptanceRecord): number {
  // A record for which getStatus finds no status counts as Fail.
  const result = getStatus(materialAcceptance, 'status') ?? MaterialResult.Fail;
  return result === MaterialResult.Concession ? MaterialResult.Pass : result;
}

/** A reviewer changes only his own fields: another may have reviewed the record since he downloaded it. */
function takeReview(stored: MaterialBatch, sent: MaterialAcceptanceRecord, own: RoleFields, user: Person): void {
  // The reviewer's id and name come from the user of the call, only the date from the sent record.
  Object.assign(stored, { [own.id]: String(user.id), [own.name]: user.name, [own.date]: sent[own.date] });
  for (const line of linesOf(stored)) {
    // Lines are matched by id, not by position. A stored line that the sent record lacks gets
    // undefined as status and remark, and a sent line that is not stored is ignored.
    const reviewed = linesOf(sent).find(({ id }) => id === line.id);
    Object.assign(line, { [own.status]: reviewed?.[own.status], [own.remark]: reviewed?.[own.remark] });
  }
}

export default answers({
  'material.categorys': ({ enterpriseId }) => materialCategories(siteOf(enterpriseId)),

  'material.managementQuery': ({ enterpriseId }) => contractBrands(siteOf(enterpriseId)),

  'material.contractModelQuery': () => ({ items: contractModels }),

  'material.queryInvoice': ({ invoiceId }) =>
    deliveryNoteLines().filter((line) => [line.invoiceId, line.deliveryNumber].includes(invoiceId)),

  /** A reviewer gets what he has not reviewed yet. */
  'material.queryMaterialAcceptanceBatch': ({ RegionId = '', Status, RoleType }, { site }) => {
    const role = materialRole(materialConfig, Number(RoleType));
    if (!role) return [];
    // An accepting role gets batches whatever their dates. Without Status, -1 has every bit set
    // and keeps each result but 0.
    return site
      .get(materialBatches)
      .all((batch) => batch.regionId.startsWith(RegionId) && resultOf(batch) & Number(Status ?? -1))
      .filter((batch) => role.accepts || !batch[role.own.date]);
  },

  'material.materialAcceptanceBatchUpload': ({ enterpriseId, body }, { site, user }) => {
    const batches = site.get(materialBatches);
    const role = materialRole(materialConfig, membershipOf(siteOf(enterpriseId), user).type);
    // Built once before the loop, so all new records of one upload share their creation time.
    const created = { creationTime: now(), creatorUserId: String(user.id), creatorUserName: user.name };
    for (const record of body as MaterialAcceptanceRecord[]) {
      const stored = batches.find(record.id);
      // A record that is not stored yet is put whole whoever sends it, as there is nothing to
      // merge into. Otherwise the sent fields are laid over the stored ones, so the creation
      // fields stay unless the record brings its own.
      if (stored && role && !role.accepts) takeReview(stored, record, role.own, user);
      else batches.put([{ ...(stored ?? created), ...record }]);
    }
    return true;
  },

  'material.getMaterialAcceptanceBatch': ({ id }, { site }) => {
    const batch = site.get(materialBatches).find(id);
    if (!batch) throw new Refusal(404, '材料验收批不存在');
    return batch;
  },
});
