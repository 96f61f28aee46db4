import { firstValueFrom, from, lastValueFrom, mergeMap, of, toArray } from 'rxjs';
import type {
  LibraryExtendForm,
  LibraryValueRecord,
  MatterRecord,
  MeasuredPoint,
  TargetValuePoint,
} from '@app/api/v2/checks/batch.model';
import { groupedBy } from '../../values/grouped-by';
import { listOf } from '../transfer/download-table';
import { askAbout } from '../transfer/shared-rows';
import { bareId, byMarkerAndTarget, joinedCheck, joinedForm, type PointKey } from './joined-check';
import type { LocalMeasure } from './local-measure';

/** How many requests run side by side. */
const REQUESTS = 4;

/** What the server has of a check. */
interface Earlier {
  points: MeasuredPoint[];
  forms: LibraryExtendForm[];
}

/**
 * The checks whose ids follow from their places. Colleagues record the same places under the same ids, and so does the
 * user himself after an upload, while the server replaces a check by its id: what it has goes along with what is sent.
 */
export class SharedChecks {
  private earlier = new Map<string, Earlier>();

  constructor(
    private readonly local: LocalMeasure,
    private readonly keyOf: PointKey = byMarkerAndTarget,
  ) {}

  /** Before an upload of these checks. Fails with a question where the server has other values at the same points. */
  async meet(checks: MatterRecord[]): Promise<void> {
    // A check with a number of its own belongs to one phone.
    const shared = checks.filter(({ batchType, batchTimes }) => batchType === this.local.batchType && !batchTimes);
    const asked = from(shared).pipe(
      mergeMap(async (check) => {
        const earlier = await this.local.outcome.asked([check.id], () => this.ask(check));
        return [check.id, earlier ?? { points: [], forms: [] }] as const;
      }, REQUESTS),
      toArray(),
    );
    this.earlier = new Map(await lastValueFrom(asked));
    askAbout(shared.flatMap((check) => this.disputes(check, this.earlier.get(check.id)!)));
  }

  /** What is sent of a check. */
  joined(check: MatterRecord): MatterRecord {
    const earlier = this.earlier.get(check.id);
    if (!earlier?.points.length && !earlier?.forms.length) return check;
    return joinedCheck(check, entriesOf(check, earlier), this.keyOf);
  }

  private async ask({ id, batchId, regionId }: MatterRecord): Promise<Earlier> {
    const { api, enterpriseId, batchType, loadRemoteLibraryExtend } = this.local;
    const points = listOf(api.batchs.targetValues(enterpriseId, batchType, null, batchId, id));
    const forms = loadRemoteLibraryExtend
      ? listOf(api.batchs.libraryExtends(enterpriseId, batchType, regionId))
      : of([]);
    return {
      points: await firstValueFrom(points),
      forms: (await firstValueFrom(forms)).filter(({ matterId }) => matterId === id),
    };
  }

  private disputes({ libraries }: MatterRecord, { points, forms }: Earlier): string[] {
    const own = libraries.flatMap(({ targets }) => targets).flatMap(({ values }) => values);
    const ofPoints = groupedBy(own, this.keyOf).flatMap((mine) => {
      const theirs = points.filter((point) => this.keyOf(point) === this.keyOf(mine[0]));
      const isSameRecord = theirs.some((one) => mine.some((other) => bareId(one) === bareId(other)));
      const [{ regionFullName = '', targetName = '' } = {}] = theirs;
      return isSameRecord ? [] : told(regionFullName + targetName, valuesOf(theirs), valuesOf(mine));
    });
    const ofForms = libraries
      .flatMap(({ libraryExtends = [] }) => libraryExtends)
      .flatMap((mine) => {
        const theirs = forms.find(({ geomeryPointId }) => geomeryPointId === mine.geomeryPointId);
        const disputes = theirs ? joinedForm(mine, theirs).disputes : [];
        return disputes
          .filter(({ field }) => field === 'value')
          .flatMap((one) => told(`${mine.name ?? ''}${one.of['name']}`, one.theirs, one.mine));
      });
    return [...ofPoints, ...ofForms];
  }
}

const told = (what: string, theirs: unknown, mine: unknown): string[] =>
  theirs && theirs !== mine ? [`${what}：已上传的是${theirs}，您的是${mine}`] : [];

const valuesOf = (points: TargetValuePoint[]) => points.flatMap(({ values }) => values ?? []).join('、');

/** The server tells single points. Who answers for them is the same as in the check itself. */
function entriesOf({ libraries: [own] }: MatterRecord, { points, forms }: Earlier): LibraryValueRecord[] {
  const entryOf = (values: MeasuredPoint[]): LibraryValueRecord => ({
    ...own,
    ...placeOf(values),
    targets: groupedBy(values, ({ targetId }) => targetId).map(targetOf),
    libraryExtends: [],
  });
  const targetOf = (values: MeasuredPoint[]) => ({
    ...own.targets[0],
    ...placeOf(values),
    ...{ targetId: values[0].targetId, result: 0, rate: 0, resultDescribe: '' },
    values: values.map(({ regionFullName, ...point }) => point),
  });
  const isOwn = ({ regionId, libraryId }: MeasuredPoint) => regionId === own.regionId && libraryId === own.libraryId;
  const [inside, outside] = [points.filter(isOwn), points.filter((point) => !isOwn(point))];
  return [
    {
      ...own,
      targets: groupedBy(inside, ({ targetId }) => targetId).map(targetOf),
      libraryExtends: forms.map(({ matterId, regionId, online, ...form }) => form),
    },
    ...groupedBy(outside, ({ regionId, libraryId }) => `${regionId} ${libraryId}`).map(entryOf),
  ];
}

const placeOf = ([{ batchId, matterId, regionId, libraryId }]: MeasuredPoint[]) => ({
  batchId,
  matterId,
  regionId,
  libraryId,
});
