/*
 * Narrows the general batch check down to one acceptance per check input. Core batch, batch and
 * matter all take the id of that input's batch, so each can be found from the others and a second
 * save replaces the first. `open` looks for the core batch by this id and fills the form, either
 * blank from the library or from what was saved. The part stays changeable in `data.event.region`
 * until `save` writes it into the records.
 */
import { firstValueFrom } from 'rxjs';
import type { BatchRecord, CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { CustomField } from '@app/api/v2/checks/library.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { Answering, BatchDraft, BatchEntry, BatchLists } from '@app/measure/checks/batch/batch-entry.model';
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

/**
 * Photos are found by this exact text, for batch `B` by `B-scurity-524288`. With another spelling,
 * photos already stored would no longer belong to their batch.
 */
export const equipmentPhotoGroup = (batchId: string) => `${batchId}-scurity-524288`;

/**
 * One acceptance of a machine, named by the batch of the check input. Its part may change while it is open: it is
 * saved under the one that `data.event.region` names by then.
 */
export class EquipmentAcceptance extends PlaceBatches {
  /** The library's own form, once the acceptance is open. */
  forms: CustomField[] = [];

  constructor(
    protected override readonly local: LocalBiz524288,
    data: BatchSelection,
    roleType: number,
    /** Given for a saved acceptance. */
    private readonly savedId?: string,
  ) {
    // Gives the base class one slot, that of the user's role: role 2 yields `{ 2: 'main' }`, and a
    // role without a party, such as 256, yields `{ 256: null }`.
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
    // The filled-in fields live as text in the matter's remark, where `remark` has put them. A
    // saved acceptance thus keeps the form it was filled in with, even if the library's form
    // changes.
    this.forms = readCustomForm(isNew ? event.library.customizeJSON : entry.matter.remark);
    // The part kept with the draft replaces the one from the check input; otherwise the next save
    // would go under the part chosen before.
    if (entry.restored?.region) event.region = entry.restored.region;
    return Object.assign(entry, { isNew, groupId: this.photosOf(entry) });
  }

  override save(entry: BatchEntry, answering: Answering, result: Pick<CheckedResult, 'result' | 'ybp'>) {
    // Must come before `super.save`, because `matterToSave` takes the region from the batch.
    entry.batch.regionId = entry.core.regionId = this.data.event.region.id;
    entry.core.checked = true;
    return super.save(entry, answering, result);
  }

  protected override get part(): undefined {
    return undefined;
  }

  protected override newCore(lists: BatchLists): CoreBatchRecord {
    // Replaces the id from the base class with the one that `open` looks up; under any other id
    // the saved acceptance would not be found again.
    return { ...super.newCore(lists), id: this.data.batch.id, batchNo: 1, targets: undefined };
  }

  protected override newBatch({ id }: CoreBatchRecord): BatchRecord {
    return { ...this.local.getBatch(this.region, this.data.event.library, 1), id };
  }

  protected override newMatter({ id }: CoreBatchRecord): MatterRecord {
    return this.local.getMatter(this.region, id, this.inspector.roleType);
  }

  protected override photosOf({ batch }: BatchEntry): string {
    return equipmentPhotoGroup(batch.id);
  }

  protected override formIdOf(): string {
    return super.formIdOf(this.savedId ? { id: this.savedId } : undefined);
  }

  protected override draftOf(...[entry, choices, state]: Parameters<PlaceBatches['draftOf']>): BatchDraft {
    const draft = super.draftOf(entry, choices, state);
    return { ...draft, matter: { ...draft.matter, remark: this.remark }, region: this.data.event.region };
  }

  protected override matterToSave(entry: BatchEntry): MatterRecord {
    const matter = copyRecord(entry.matter);
    const { libraries, targets, values } = this.local.flatMatterChildCollection(matter);
    // The flattened lists hold the copy's own children, so setting the region here changes the
    // matter that is returned, while the open entry keeps its own.
    for (const record of [matter, ...libraries, ...targets, ...values]) record.regionId = entry.batch.regionId;
    return { ...matter, remark: this.remark };
  }

  /** The library's own form, as the check keeps it. */
  private get remark(): string | null {
    return this.forms.length ? JSON.stringify(this.forms) : null;
  }
}
