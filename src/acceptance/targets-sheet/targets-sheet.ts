import type { AcceptanceBatch, AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import type { LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { describeTarget, targetsOf, type TargetDescriptor } from '../records/target-rows';

const SUBCONTRACTOR = 5;

/** A line of the sheet. */
export interface SheetItem {
  target: TargetDescriptor;
  /** Missing for a target of the library that the matter does not list. */
  record?: AcceptanceTarget;
}

/** The check that the sheet shows: the developer's, else the supervisor's, else the contractor's. */
export function sheetMatter({ matters = [] }: AcceptanceBatch): AcceptanceMatter | undefined {
  const first = (test: (roleType: number) => boolean) => matters.find(({ roleType }) => test(Number(roleType)));
  return (
    first((role) => role >= EnterpriseType.Developer) ??
    first((role) => role === EnterpriseType.Supervision) ??
    first((role) => role === EnterpriseType.Construction) ??
    first((role) => role === SUBCONTRACTOR)
  );
}

/** The library's targets in its order; those that only the matter knows follow by their formulas, as general items. */
export function sheetItems(library: LibraryTarget[], matter?: AcceptanceMatter): SheetItem[] {
  if (!matter?.librarys?.length) return [];
  const records = targetsOf(matter);
  const listed = library.map((entry): SheetItem => {
    const record = records.find(({ targetId }) => targetId === entry.id);
    const known = describeTarget({ ...asRecord(entry), ...record });
    return { target: { ...known, target: String(entry.target) }, record };
  });
  const extra = records
    .filter(({ targetId }) => !library.some(({ id }) => id === targetId))
    .map((record) => ({ target: { ...describeTarget(record), target: '' }, record }))
    .sort((one, other) => one.target.formula - other.target.formula);
  return [...listed, ...extra];
}

const asRecord = (entry: LibraryTarget): AcceptanceTarget => ({
  targetId: entry.id,
  libraryId: entry.libraryId ?? '',
  tag_TargetName: entry.name,
  tag_Target: String(entry.target),
  tag_Formula: entry.formula,
  tag_WarpOperate: entry.warpOperate ?? '',
  tag_WarpValue: entry.warpValue ?? '',
  tag_Remark: entry.remark,
  tag_MeasurementsNumber: entry.measurementsNumber,
  values: [],
});

/** Who answers for the batch and who is told: as the sheet's own targets say, else as any other check does. */
export function sheetPersons(
  { matters = [] }: AcceptanceBatch,
  shown: AcceptanceMatter | undefined,
  items: SheetItem[],
) {
  const others = matters.filter((matter) => matter !== shown).flatMap(targetsOf);
  const points = [
    ...items.flatMap(({ record }) => record?.values?.slice(0, 1) ?? []),
    ...others.flatMap(({ values }) => values ?? []),
  ];
  return {
    liabilityName: points.find((point) => point.liabilityName)?.liabilityName,
    relevantName: points.find((point) => point.relevantName)?.relevantName,
  };
}

/** The filled fields of the matter's form (检验批容量). */
export function formText(forms: LibraryExtendForm[], matter?: AcceptanceMatter): string {
  const fields = (matter && forms.find(({ matterId }) => matterId === matter.id)?.fields) ?? [];
  return fields
    .filter(({ value }) => value != null && value !== '')
    .map(({ name, value, bind }) => `${name}${value}${bind ?? ''}`)
    .join(',');
}

/** The place from its building on, which is named once, and the batch's name. */
export function placeText({ regionName, name }: AcceptanceBatch, building?: string): string {
  if (!building || !regionName) return '';
  const rest = regionName.slice(Math.max(0, regionName.indexOf(building)));
  return building + rest.replace(building, '').replace(building, '') + (name ?? '');
}
