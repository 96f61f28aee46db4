import type {
  LibraryExtendForm,
  LibraryValueRecord,
  MatterRecord,
  TargetValuePoint,
  TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { joinStates } from '../transfer/join-states';
import { measuredMatter } from './measured-matter';

/** Points with one key stand in each other's place. */
export type PointKey = (point: TargetValuePoint) => string;

/** A target is measured once at a marker. "测量完成" lies nowhere: it is said once of the whole target. */
export const byMarkerAndTarget: PointKey = ({ geomeryPointId, targetId, lat }) =>
  `${targetId} ${lat === '' ? '' : geomeryPointId}`;

/** Of a marker that is always written as a whole. */
export const byMarker: PointKey = ({ geomeryPointId }) => geomeryPointId;

/** The points are numbered anew whenever one is added, before the hyphen. */
export const bareId = ({ id }: TargetValuePoint) => id.replace(/^\d+-/, '');

/** A copy of the check with what was recorded of it before: points with other keys, and the forms of other piles. */
export function joinedCheck(check: MatterRecord, earlier: LibraryValueRecord[], keyOf: PointKey): MatterRecord {
  const taken = new Set(check.libraries.flatMap(({ targets }) => targets.flatMap(({ values }) => values.map(keyOf))));
  const changed = new Set<TargetValueRecord>();

  function joinedTarget(before?: TargetValueRecord, own?: TargetValueRecord): TargetValueRecord[] {
    const kept = before?.values.filter((point) => !taken.has(keyOf(point))) ?? [];
    if (!kept.length) return own ? [own] : [];
    const last = Math.max(...kept.map(({ groupIndex }) => Number(groupIndex) || 0));
    const added = own?.values.map((point) => ({ ...point, groupIndex: last + (point.groupIndex || 1) })) ?? [];
    const target = { ...(own ?? before!), values: [...kept, ...added] };
    changed.add(target);
    return [target];
  }

  const libraries = pairs(earlier, check.libraries, (one) => `${one.regionId} ${one.libraryId}`).map(
    ([before, own]) => ({
      ...(own ?? before!),
      targets: pairs(before?.targets, own?.targets, placeOf).flatMap((pair) => joinedTarget(...pair)),
      libraryExtends: pairs(before?.libraryExtends, own?.libraryExtends, pileOf).map(([old, form]) =>
        old && form ? joinedForm(form, old).row : (form ?? old)!,
      ),
    }),
  );
  return measuredMatter({ ...check, libraries }, { only: (target) => changed.has(target) });
}

/** The fields that either side has filled in. Where both have, `mine` holds. */
export const joinedForm = (mine: LibraryExtendForm, theirs: LibraryExtendForm) =>
  joinStates(undefined, mine, theirs, ({ name }) => name);

const placeOf = ({ regionId, targetId }: TargetValueRecord) => `${regionId} ${targetId}`;
const pileOf = ({ geomeryPointId = '' }: LibraryExtendForm) => geomeryPointId;

/** What belongs together of two lists. */
function pairs<Row>(
  before: Row[] = [],
  own: Row[] = [],
  keyOf: (row: Row) => string,
): [before: Row | undefined, own: Row | undefined][] {
  const [old, mine] = [before, own].map((rows) => new Map(rows.map((row) => [keyOf(row), row])));
  return [...new Set([...old.keys(), ...mine.keys()])].map((key) => [old.get(key), mine.get(key)]);
}
