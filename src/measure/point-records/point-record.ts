import { PointKind, PointResult, type MatterRecord, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { UnitDivision } from '@app/api/v2/organisation/partner.model';
import { Velmor } from '@app/core/velmor';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';
import type { CheckLogEntry } from './measure-check-log.page';

/** The action with which the log of a problem begins. */
const CREATED = 1024;

/** What the user says about a photo point. */
export interface PointRecordForm {
  /** The record's, as is the group of its photos. */
  id: string;
  groupId: string;
  /** "1" an excellent practice, "0" a problem. */
  danger: string;
  /** A problem "2" may be put right, or "4" must be. */
  danger1: string;
  description: string;
  timeLimit: string | number;
  targetId: string;
  singleUnit?: Pick<UnitDivision, 'id' | 'name'>;
}

export function findRecord({ targetValues }: BatchSelection, markerId: string): TargetValuePoint | undefined {
  return targetValues.flatMap(({ values }) => values ?? []).find(({ geomeryPointId }) => geomeryPointId === markerId);
}

/** It has no type yet, and is not part of the matter. */
export function newRecord(
  { matter, event }: BatchSelection,
  marker: Omit<SelectedMarker, 'tag'>,
  batchType: number,
): TargetValuePoint {
  return {
    id: Velmor.uuid(),
    dataType: PointKind.Record,
    geomeryPointId: marker.id,
    drawingId: marker.drawingId,
    lat: String(marker.latlng[0]),
    lng: String(marker.latlng[1]),
    matterId: matter.id,
    batchId: matter.batchId,
    libraryId: event.library.id,
    regionId: event.region.id,
    targetId: event.targets[0].id,
    groupId: `biz${batchType}-${matter.regionId}-${event.library.id}-${marker.id}`,
    compareValue: 0,
    groupIndex: 0,
    values: [],
    result: 0,
    recordType: 0,
  };
}

export function formOf(record: TargetValuePoint): PointRecordForm {
  const { recordType, accountabilityUnitId: unitId, accountabilityUnitName: name = '' } = record;
  return {
    id: record.id,
    groupId: record.groupId,
    danger: recordType & PointResult.Pass ? '1' : '0',
    danger1: !recordType || recordType & PointResult.Burst ? '4' : '2',
    description: record.description ?? '',
    timeLimit: record.timeLimit || '15',
    targetId: record.targetId,
    singleUnit: unitId ? { id: unitId, name } : undefined,
  };
}

/** Writes the form into the record, and the record into the entry of its target. */
export function confirmRecord({ targetValues }: BatchSelection, record: TargetValuePoint, form: PointRecordForm): void {
  const { id, groupId, description, timeLimit, targetId, singleUnit } = form;
  const result = form.danger === '1' ? PointResult.Pass : Number(form.danger1) || PointResult.Burst;
  const holder = targetValues.find((value) => value.targetId === targetId) ?? targetValues[0];
  Object.assign(record, {
    id,
    groupId,
    result,
    recordType: result,
    targetId: holder.targetId,
    description,
    timeLimit,
    accountabilityUnitId: singleUnit?.id,
    accountabilityUnitName: singleUnit?.name,
    status: 0,
  });
  if (holder.values.includes(record)) return;
  for (const value of targetValues) value.values = value.values.filter((point) => point !== record);
  holder.values.push(record);
}

/** A problem that is still on the phone has only its first step behind it. */
export function checkLogOf({ groupId, description }: TargetValuePoint, matter: MatterRecord): CheckLogEntry[] {
  const { checkedDate: creationTime, checkedUser: creatorUserName, checkedUnit: enterpriseName } = matter;
  return [{ status: CREATED, creationTime, creatorUserName, enterpriseName, groupId, remark: description }];
}
