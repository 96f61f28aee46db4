import { firstValueFrom } from 'rxjs';
import type { BatchRecord, TargetValuePoint, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { hashStr } from '@app/core/values/hash-str';
import { Velmor } from '@app/core/velmor';
import { bareRegion } from '@app/widgets/form/choose-region';
import { responsibleOf, type Responsible } from '@app/widgets/form/responsible-choice';
import { bareLibrary, type ProblemItem } from '../library/problem-tree';
import type { LocalBizProblems, ProblemMatter } from '../store/local-biz-problems';
import { bareItem, checkingUnit, including, pointsOf, removePoints, type Position } from './steps/matter-points';

export interface ProblemInfo extends Responsible {
  timeLimit?: string | number | null;
  description: string;
}

const ALREADY_SENT = { msg: '记录可能已上传，不能暂存，请保存后再次上传' };

type Own = Exclude<keyof ProblemInfo, keyof Responsible>;

/** What a stored point says of its problem. A field that is not read back does not compile. */
export function infoOf({ timeLimit = 3, description = '', ...point }: Partial<TargetValuePoint>): ProblemInfo {
  return { ...responsibleOf(point), ...({ timeLimit, description } satisfies Record<Own, unknown>) };
}

/** All that the form says. A further answer belongs in `info`, of which the record is made. */
export interface ProblemDraft {
  /** Makes the ids of its records: saved a second time they take their own places. */
  id: string;
  /** Where in the package the problem lies. */
  region?: Region;
  /** Each with its library as `_lib`. */
  items: ProblemItem[];
  positions: Position[];
  info: ProblemInfo;
  level: number;
  group: string;
  /** 1 keeps it from the supervision station. */
  isownerType?: number;
}

/** A stored problem; its check may have been narrowed to it. */
export interface OpenedProblem {
  bathch: BatchRecord;
  matter: ProblemMatter;
}

/** Writes the problems of the daily and the safety inspection: each is a batch with one check. */
export class ProblemRecords {
  constructor(
    private readonly local: LocalBizProblems,
    private readonly roleType: number,
  ) {}

  /** One problem for each position and item; without a position they have none, and without an item only the answers. */
  async add(draft: ProblemDraft, isStashed: boolean): Promise<void> {
    const { items, positions } = draft;
    const region = draft.region!;
    const problems = (positions.length ? positions : [{}]).flatMap((marked: Position, place) => {
      const position = { ...marked, geomeryPointId: marked.geomeryPointId ?? Velmor.uuid() };
      return (items.length ? items : [undefined]).map((item, index) => {
        const id = hashStr([draft.id, place, index].join());
        const batch = this.newBatch(draft, item, id);
        const empty = this.local.newMatter(id, region, item?._lib, item && [item], this.roleType, memberId(), 0);
        const matter = { ...empty, ...checkingUnit(), id: hashStr(id) };
        return { batch, matter: this.filled(matter, draft, item, position) };
      });
    });

    // All or none.
    const side = isStashed ? 'cache' : 'local';
    const batches = problems.map(({ batch }) => batch);
    await firstValueFrom(this.local.batchsEx[side].append(batches));
    try {
      await firstValueFrom(this.local.mattersEx[side].append(problems.map(({ matter }) => matter)));
    } catch (failure) {
      this.local.batchsEx[side].removeAllInvoke(({ id }) => batches.some((batch) => batch.id === id));
      throw failure;
    }
  }

  /**
   * Builds the problem anew from the draft, under the ids that it has. Put aside, one that the server may have could be
   * deleted here, and would stay there.
   */
  async update(opened: OpenedProblem, draft: ProblemDraft, isStashed: boolean): Promise<void> {
    if (isStashed && (await firstValueFrom(this.local.hasArrived(opened.matter.id)))) throw ALREADY_SENT;
    const [item] = draft.items;
    const { id, geomeryPointId = Velmor.uuid() } = openedPoint(opened.matter) ?? {};
    const position = { ...draft.positions[0], geomeryPointId };
    const matter = this.filled(await this.without(opened), draft, item, position, id);

    const batch = { ...opened.bathch, ...this.newBatch(draft, item, opened.bathch.id) };
    await firstValueFrom(this.local.batchsEx.addOrUpdate(isStashed, batch));
    await firstValueFrom(this.local.mattersEx.addOrUpdate(isStashed, matter));
  }

  /** Whether another problem names the same photos: those that were recorded together do. */
  async sharesPhotos({ matter }: OpenedProblem): Promise<boolean> {
    const { id, groupId } = openedPoint(matter) ?? {};
    const other = await firstValueFrom(
      this.local.mattersEx.find((one) =>
        [...pointsOf(one), one._value].some(
          (point) => !!groupId && point?.groupId === groupId && (one.id !== matter.id || point.id !== id),
        ),
      ),
    );
    return !!other;
  }

  /** Its photos go too, unless another problem has them. */
  delete(opened: OpenedProblem): Promise<void> {
    const { batchsEx, mattersEx } = this.local;
    const remove = async () => {
      const rest = await this.without(opened);
      if (rest.libraries.length) return void (await firstValueFrom(mattersEx.addOrUpdate(!!rest._cache, rest)));
      await firstValueFrom(mattersEx.removeAll(({ id }) => id === rest.id));
      await firstValueFrom(batchsEx.removeAll(({ id }) => id === rest.batchId));
    };
    return this.local.withTraces(remove, [opened.matter.id]);
  }

  /** The whole check without the opened problem. */
  private async without({ matter }: OpenedProblem): Promise<ProblemMatter & { _cache?: boolean }> {
    const whole = (await firstValueFrom(this.local.mattersEx.get(matter.id))) ?? Velmor.copy(matter, true);
    const { id } = openedPoint(matter) ?? {};
    removePoints(
      whole,
      pointsOf(whole).filter((point) => point.id === id),
    );
    const hasOthers = pointsOf(whole).length > 0;
    return hasOthers ? { ...whole, _value: undefined } : { ...whole, libraries: [], _library: [], _target: [] };
  }

  private newBatch({ region, isownerType }: ProblemDraft, item: ProblemItem | undefined, id: string): BatchRecord {
    const fresh = this.local.newBatch(region!, item?._lib, item && [item], this.roleType, memberId(), 0);
    const batchRegionShipsDto = fresh.batchRegionShipsDto?.map((ship) => ({ ...ship, batchId: id }));
    return { ...fresh, id, batchRegionShipsDto, ...(isownerType !== undefined && { isownerType }) };
  }

  private filled(
    empty: ProblemMatter,
    { info, level, group, ...draft }: ProblemDraft,
    item: ProblemItem | undefined,
    { geomeryPointId, lat, lng, drawingId }: Position,
    id?: string,
  ): ProblemMatter {
    const region = draft.region!;
    const matter = { ...empty, regionId: region.id, region: bareRegion(region), level };
    let value = {} as TargetValueRecord;
    if (item) {
      const library = this.local.newLibraryValue(matter, region, item._lib?.id ?? item.libraryId!);
      value = this.local.newTargetValue(
        library,
        region,
        item.id,
        info.accountabilityUnitId,
        info.accountabilityUnitName,
      );
      matter._target = including(matter._target, bareItem(item));
      if (item._lib) matter._library = including(matter._library, bareLibrary(item._lib));
    }
    const point = this.local.newTargetValuePoint(value, geomeryPointId!, group, lat, lng, drawingId, id, !!item);
    return { ...matter, _value: Object.assign(point, info, { problemLevel: level, targetName: item?.name }) };
  }
}

/** The point of a check that holds one problem. */
export function openedPoint(matter: ProblemMatter): Partial<TargetValuePoint> | undefined {
  return pointsOf(matter)[0] ?? matter._value;
}

const memberId = () => Velmor.user?.enterprise.mid;
