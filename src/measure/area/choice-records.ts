import { firstValueFrom, forkJoin } from 'rxjs';
import {
  BatchType,
  PointKind,
  type BatchRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { measuredMatter, type Pruning } from '@app/core/local/modules/measured-matter';
import { Velmor } from '@app/core/velmor';
import type { BatchSelectEvent, BatchSelection } from '../select/batch-selection.model';

/** Who measures. */
export interface Inspector {
  roleType: number;
  memberId?: string;
}

interface StoredRecords {
  batch?: BatchRecord;
  matter?: MatterRecord;
}

const BATCH_NO = 1;

/**
 * The batch and the check of one choice in a business's tables. The live check is never pruned, only its stored copy:
 * whoever enters values can go on after a save, and after one that failed.
 */
export class ChoiceRecords {
  readonly data: BatchSelection;
  /** The batch was not on the phone before. */
  readonly isNew: boolean;
  /** As they were chosen: a list of piles puts the pile into the event. */
  readonly regionId: string;
  readonly regionType: number;

  /** Makes what was not found; it stores nothing. */
  constructor(
    private readonly local: LocalMeasure,
    event: BatchSelectEvent,
    { roleType, memberId }: Inspector,
    stored: StoredRecords = {},
  ) {
    const { region, library, targets, drawing } = event;
    const choice = [region, library, targets, roleType, memberId] as const;
    const batch = stored.batch ?? local.newBatch(...choice, BATCH_NO);
    const matter = (local.currentMatter = stored.matter ?? signed(local.newMatter(batch.id, ...choice), batch));
    const entry = local.newLibraryValue(matter, region, library.id);
    const targetValues = targets.map(({ id }) => local.newTargetValue(entry, region, id));
    this.data = { drawingId: drawing?.drawingId, event, batch, matter, targetValues };
    this.isNew = !stored.batch;
    this.regionId = region.id;
    this.regionType = region.regionType;
  }

  /** Yields nothing where the records can't be opened now. */
  static async find(
    local: LocalMeasure,
    { region, library, targets }: BatchSelectEvent,
    { roleType, memberId }: Inspector,
    isHeld?: () => boolean,
  ): Promise<StoredRecords | undefined> {
    const choice = [region, library, targets, roleType, memberId, BATCH_NO] as const;
    const id = local.getBatchId(...choice);
    if ((await local.takeOver(id, local.getMatterId(...choice), isHeld)) === false) return undefined;
    return firstValueFrom(
      forkJoin({
        batch: local.batchs.get(id),
        matter: local.matters.find((matter) => matter.batchId === id && local.goesOn(matter)),
      }),
    );
  }

  /** Stores both as they are; begins at once. */
  async store(): Promise<void> {
    if (!this.local.config.saveBatchsAndMatter) return;
    const { batch, matter } = this.data;
    await firstValueFrom(forkJoin([this.local.batchs.addOrUpdate(batch), this.local.matters.addOrUpdate(matter)]));
  }

  /** Stores the check with the rates of the shown targets and without those that hold nothing; an empty one goes. */
  async save(): Promise<void> {
    const { local } = this;
    const { batch, matter, event, targetValues } = this.data;
    if (!matter || !local.config.saveBatchsAndMatter) return;

    const isShown = ({ regionId, libraryId, targetId }: TargetValueRecord) =>
      regionId === this.regionId &&
      libraryId === event.library.id &&
      targetValues.some((shown) => shown.targetId === targetId);
    const drops = emptyPointsOf(local);
    const measured = measuredMatter(matter, { only: isShown, drops });
    // Targets that are not shown, such as those of other types of piles, are no content either.
    if (!measuredMatter(measured, { drops }).libraries.length)
      return removeMatters(local, ({ id }) => id === matter.id, batch.id);
    await firstValueFrom(local.batchs.addOrUpdate(batch));
    await firstValueFrom(local.matters.addOrUpdate(measured));
  }
}

/** Removes the business's checks in which nothing was measured. */
export function removeEmptyMatters(local: LocalMeasure): Promise<void> {
  const pruning = { drops: emptyPointsOf(local) };
  const isEmpty = (matter: MatterRecord) => !measuredMatter(matter, pruning).libraries.length;
  return local.withTraces(() => removeMatters(local, isEmpty));
}

/** A batch goes with its last check. */
async function removeMatters(local: LocalMeasure, test: (matter: MatterRecord) => boolean, batchId?: string) {
  const removed = await firstValueFrom(local.matters.removeAll(test));
  const batchIds = new Set([batchId, ...removed.map((matter) => matter.batchId)]);
  const others = await firstValueFrom(local.matters.findAll((matter) => batchIds.has(matter.batchId)));
  for (const matter of others) batchIds.delete(matter.batchId);
  await firstValueFrom(local.batchs.removeAll(({ id }) => batchIds.has(id)));
}

/** A business that wants complete entries drops the points without a value; photo points never have one. */
function emptyPointsOf({ checkfull, batchType }: LocalMeasure): Pruning['drops'] {
  if (!checkfull || batchType === BatchType.Measurement) return undefined;
  return ({ dataType, values }) => dataType === PointKind.Values && !values?.[0];
}

const signed = (matter: MatterRecord, { batchType }: BatchRecord): MatterRecord => ({
  ...matter,
  batchType,
  checkedUnit: Velmor.user?.enterprise.name,
  checkedUser: Velmor.user?.displayName,
  enterpriseType: EnterpriseType.Developer,
  description: '',
  tags: '',
});
