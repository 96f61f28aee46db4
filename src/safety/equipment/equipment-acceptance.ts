import { firstValueFrom } from 'rxjs';
import type { BatchRecord, CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { CustomField } from '@app/api/v2/checks/library.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { Answering, BatchEntry, BatchLists } from '@app/measure/checks/batch/batch-entry.model';
import type { CheckedResult } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES, type PanelRules } from '@app/measure/checks/batch/panel-rules';
import type { Party } from '@app/measure/checks/batch/party-slots';
import { PlaceBatches } from '@app/measure/checks/batch/place-batches';
import type { BatchSelection } from '@app/measure/select/batch-selection.model';
import { readCustomForm } from './custom-form';
import type { LocalBiz524288 } from './store/local-biz524288';

export const EQUIPMENT_RULES: PanelRules = { ...PANEL_RULES.epc, findsMatterBy: 'batch', range: 'none' };

const PARTY_OF_ROLE: Record<number, Party | undefined> = {
  ...{ 1: 'super', 2: 'main', 4: 'third' },
  ...{ 8: 'partyA', 16: 'partyA', 32: 'partyA', 64: 'partyA', 128: 'partyA' },
};

export const equipmentPhotoGroup = (batchId: string) => `${batchId}-scurity-524288`;

/**
 * One acceptance of a machine, named by the batch of the check input. Its part may change while it is open: it is
 * saved under the one that `data.event.region` names by then.
 */
export class EquipmentAcceptance extends PlaceBatches {
  /** The library's own form, once the acceptance is open. */
  forms: CustomField[] = [];
  private saving?: Promise<unknown>;

  constructor(
    protected override readonly local: LocalBiz524288,
    data: BatchSelection,
    roleType: number,
  ) {
    super(local, data, { roleType }, { ...EQUIPMENT_RULES, slots: { [roleType]: PARTY_OF_ROLE[roleType] ?? null } });
  }

  /** There are no others to choose from. */
  override async list(): Promise<BatchLists> {
    return { batchs: [], batchsStash: [] };
  }

  /** Opens it as it was saved last, or anew. */
  override async open(): Promise<BatchEntry> {
    const { batch, event } = this.data;
    const entry = await super.open(await firstValueFrom(this.local.coreBatch.get(batch.id)));
    const isNew = !entry.savedTargets;
    this.forms = readCustomForm(isNew ? event.library.customizeJSON : entry.matter.remark);
    return Object.assign(entry, { isNew, groupId: equipmentPhotoGroup(batch.id) });
  }

  override save(entry: BatchEntry, answering: Answering, result: Pick<CheckedResult, 'result' | 'ybp'>) {
    entry.batch.regionId = entry.core.regionId = this.data.event.region.id;
    entry.core.checked = true;
    const saving = super.save(entry, answering, result);
    this.saving = saving;
    return saving;
  }

  /** The user has left, perhaps while it was being saved. */
  async leave(entry: BatchEntry): Promise<void> {
    await Promise.allSettled([this.saving]);
    await this.discard(entry);
  }

  protected override get part(): undefined {
    return undefined;
  }

  protected override newCore(lists: BatchLists): CoreBatchRecord {
    return { ...super.newCore(lists), id: this.data.batch.id, batchNo: 1, targets: undefined };
  }

  protected override newBatch({ id }: CoreBatchRecord): BatchRecord {
    return { ...this.local.getBatch(this.region, this.data.event.library, 1), id };
  }

  protected override newMatter({ id }: CoreBatchRecord): MatterRecord {
    return this.local.getMatter(this.region, id, this.inspector.roleType);
  }

  protected override matterToSave(entry: BatchEntry): MatterRecord {
    const matter = copyRecord(entry.matter);
    const { libraries, targets, values } = this.local.flatMatterChildCollection(matter);
    for (const record of [matter, ...libraries, ...targets, ...values]) record.regionId = entry.batch.regionId;
    return { ...matter, remark: this.forms.length ? JSON.stringify(this.forms) : null };
  }
}
