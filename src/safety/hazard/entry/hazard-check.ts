import dayjs from 'dayjs';
import { firstValueFrom, forkJoin } from 'rxjs';
import { BatchType, PointKind, PointResult, type BatchRecord } from '@app/api/v2/checks/batch.model';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { hashStr } from '@app/core/values/hash-str';
import { Velmor } from '@app/core/velmor';
import type { HazardMatter, HazardRecord, HazardTargetEntry } from '../store/hazard.model';
import type { LocalDanger } from '../store/local-danger';
import { isGroup, isTyped, targetGroups, targetsOf, type TargetRow } from './target-groups';

const batchType = BatchType.HazardSource;
const Flags = { Problems: 1, NoProblem: 2 } as const;

/** The problems that were found under one standard. */
export interface Finding {
  libraryId: string;
  problems: Pick<HazardTargetEntry, 'targetId' | '_targetId'>[];
}

/** The ticked targets. One whose text was asked for goes by that text. */
export function tickedFindings(rows: TargetRow[]): Finding[] {
  return rows
    .map((row) => ({
      libraryId: row.libraryId,
      problems: targetsOf(row)
        .filter(({ checked }) => checked)
        .map((target) => ({ targetId: (isTyped(target) && target.description) || target.id, _targetId: target.id })),
    }))
    .filter(({ problems }) => problems.length);
}

/** One problem, however many targets its type has: the server makes a task for the rectifier of each entry. */
function describedFindings(rows: TargetRow[], description: string): Finding[] {
  const group = rows.find(isGroup);
  return group ? [{ libraryId: group.libraryId, problems: [{ targetId: description }] }] : [];
}

/** The ticked targets in words. */
export const tickedText = (rows: TargetRow[]): string =>
  rows
    .flatMap(targetsOf)
    .filter(({ checked }) => checked)
    .map(({ description, name }) => description || name)
    .join('；');

/** What the entry form records. Targets that were ticked at a chip stay as they are until their words are changed. */
export const enteredFindings = (rows: TargetRow[], description: string): Finding[] =>
  description === tickedText(rows) ? tickedFindings(rows) : describedFindings(rows, description);

export interface CheckIds {
  batchId: string;
  matterId: string;
  /** Of its photos. */
  group: string;
}

/** The one check that a hazard source has on the phone: saved again, it takes its own place. */
export class HazardCheck {
  private constructor(
    private readonly local: LocalDanger,
    readonly ids: CheckIds,
    /** What was found when it was last saved; nothing while it is new. */
    readonly stored?: HazardTargetEntry[],
  ) {}

  /** `regionId` begins the group of a new check's photos. */
  static async open(local: LocalDanger, item: SafetyDevice, regionId: string, known?: string): Promise<HazardCheck> {
    const source = `${item.categoryId ?? ''}${item.chipId ?? ''}`;
    const batchId = known || hashStr(item.regionId + source);
    const matter = await firstValueFrom(local.localSecurityMatters.find((one) => one.batchId === batchId));
    const matterId = matter?.id ?? Velmor.uuid();
    // Either page may have taken the photos, and they name their groups differently.
    const photo = matter && (await firstValueFrom(local.files.find(({ group }) => group.endsWith(matterId))));
    const stored = matter?.libraries.flatMap(({ targets }) => targets);
    const group = photo?.group ?? regionId + source + matterId;
    return new HazardCheck(local, { batchId, matterId, group }, stored);
  }

  /** The same, with the ids that it had before the app ended. */
  as(ids: CheckIds): HazardCheck {
    return new HazardCheck(this.local, ids, this.stored);
  }

  /** The targets of a hazard type, ticked as they were saved. */
  async targets(libraryId: string): Promise<TargetRow[]> {
    if (!libraryId) return [];
    const library = await firstValueFrom(this.local.localDangerTarget.find(({ id }) => id.startsWith(libraryId)));
    const rows = targetGroups(libraryId, library?.targets ?? []);
    for (const target of rows.flatMap(targetsOf)) {
      const entry = this.stored?.find(({ _targetId }) => _targetId === target.id);
      if (!entry) continue;
      target.checked = true;
      if (entry.targetId !== target.id) target.description = entry.targetId;
    }
    return rows;
  }

  /** Who was named for the stored problems, and how long he has. */
  get answers(): Partial<SafetyDevice> {
    const value = this.stored?.[0]?.values[0];
    if (!value) return {};
    const { timeLimit, liabilityId, liabilityName, relevantId, relevantName } = value;
    return { timeLimit: timeLimit ?? undefined, liabilityId, liabilityName, relevantId, relevantName };
  }

  /** The unit that answers for the stored problems. */
  get unit(): Pick<SafetyDevice, 'partnerID' | 'partnerName'> | undefined {
    const value = this.stored?.[0]?.values[0];
    return value && { partnerID: value.accountabilityUnitId, partnerName: value.accountabilityUnitName };
  }

  /** The batch comes first, so that no upload finds a matter without one. */
  async save(item: SafetyDevice, findings: Finding[], patrol: { kind: string; roleType: number }): Promise<void> {
    const { localSecurityBatchs, localSecurityMatters, localSecurityRecord } = this.local;
    const matter: HazardMatter = {
      id: this.ids.matterId,
      batchId: this.ids.batchId,
      batchType,
      batchTimes: 1,
      regionId: item.regionId,
      bid: item.id,
      roleType: patrol.roleType,
      enterpriseType: Velmor.user?.enterprise?.type,
      flags: findings.length ? Flags.Problems : Flags.NoProblem,
      checkedDate: dayjs().format(),
      tags: patrol.kind,
      libraries: findings.map((finding) => this.libraryEntry(item, finding)),
    };
    await firstValueFrom(localSecurityBatchs.addOrUpdate(this.batch(item)));
    await firstValueFrom(
      forkJoin([localSecurityMatters.addOrUpdate(matter), localSecurityRecord.addOrUpdate(this.record(item))]),
    );
  }

  private batch(item: SafetyDevice): BatchRecord {
    const { id: bid, chipId: name = '', regionId } = item;
    return {
      id: this.ids.batchId,
      batchType,
      name,
      regionId,
      enterpriseId: this.local.enterpriseId,
      bid,
      ...unitOf(item),
    };
  }

  private record({ id: bid, state, checkStatus, timeLimit, ...source }: SafetyDevice): HazardRecord {
    return { ...source, id: this.ids.matterId, batchType, batchId: this.ids.batchId, bid };
  }

  private libraryEntry(item: SafetyDevice, { libraryId, problems }: Finding): HazardMatter['libraries'][number] {
    const { regionId, liabilityId, liabilityName, relevantId, relevantName, timeLimit } = item;
    const place = { batchId: this.ids.batchId, matterId: this.ids.matterId, regionId, libraryId, ...unitOf(item) };
    const targets = problems.map((problem) => {
      const found = { ...place, targetId: problem.targetId, result: PointResult.Burst };
      const value = {
        ...found,
        ...{ liabilityId, liabilityName, relevantId, relevantName, timeLimit },
        ...(problem._targetId && { description: '' }),
        id: Velmor.uuid(),
        groupId: this.ids.group,
        dataType: PointKind.Record,
        values: ['1'],
      };
      return { ...found, ...problem, values: [value] } as HazardTargetEntry;
    });
    return { ...place, bid: item.id, result: '1', targets };
  }
}

const unitOf = ({ partnerID, partnerName }: SafetyDevice) => ({
  accountabilityUnitId: partnerID,
  accountabilityUnitName: partnerName,
});
