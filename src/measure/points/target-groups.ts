import { map, of, type Observable } from 'rxjs';
import type { TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { Dialogs } from '@app/core/dialogs';
import { TargetFormula } from '../formula/measure-codes';
import type { BatchSelection } from '../select/batch-selection.model';
import type { PointMarker } from './point-marker.model';

/* Targets whose progress is recorded come in groups, such as the types of piles. A marker belongs to one of them. */

const NO_GROUP = '其它';

const groupOf = (target?: LibraryTarget) => target?.extend || NO_GROUP;

export function valuesOfGroup(values: TargetValueRecord[], targets: LibraryTarget[], group: string) {
  return values.filter(({ targetId }) => groupOf(targets.find(({ id }) => id === targetId)) === group);
}

/** Asks for the group of a marker that needs one. Yields the marker unless the user cancels. */
export function chooseGroup(
  marker: PointMarker,
  targets: LibraryTarget[],
  dialogs: Pick<Dialogs, 'choose'>,
  uniqueId: string,
): Observable<PointMarker> {
  const { tag } = marker;
  const groups = [...new Set(targets.map(groupOf))];
  const isAsked =
    !tag.extend && targets[0]?.formula === TargetFormula.Progress && groups.some((one) => one !== NO_GROUP);
  if (!isAsked) return of(marker);

  const choices = groups.map((group) => ({ text: group, value: group }));
  return dialogs.choose(choices, '请选择').pipe(
    map((extend) => {
      tag.extend = extend;
      Object.assign(tag.geo, { aliasName: tag.text ?? '', extend, uniqueId });
      return marker;
    }),
  );
}

/** Turns the selection to a marker: to the target values and form fields of its group, or to all. */
export function selectMarker(marker: PointMarker, data: BatchSelection, allValues: TargetValueRecord[]): void {
  const group = marker.tag.extend;
  data.marker = marker;
  data.targetValues = allValues;
  // What begins with a number is no name, but the design values of a preset point.
  if (!group || !Number.isNaN(Number.parseInt(group, 10))) return;

  data.targetValues = valuesOfGroup(allValues, data.event.targets, group);
  const form = data.libExtend;
  if (!form) return;
  form.aliasName = group;
  form.fields = (form.fields ?? []).filter(
    ({ btype, extend }) => btype === 1 && (!extend?.length || extend.includes(group)),
  );
}
