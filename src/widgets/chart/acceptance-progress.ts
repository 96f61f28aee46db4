import { tap, type MonoTypeOperatorFunction } from 'rxjs';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { MeasureProgress } from '@app/api/v2/progress/progress.model';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { countsFor, IdLength, type MosaicRoom } from './mosaic-grid';

/* What the mosaics of acceptance and of measuring have in common. */

export const UNCHECKED = 'rgba(225,225,225,1)';

/** Who has accepted; `sidesState` gives the value. */
export const sidesLegend = [
  { value: 0, label: '未验', color: UNCHECKED },
  { value: 1, label: '施工', color: '#249BF4' },
  { value: 2, label: '监理', color: '#7574DE' },
  { value: 3, label: '监理/施工', color: '#1EBE6E' },
];

export const sidesState = (byConstruction: unknown, bySupervision: unknown) =>
  (byConstruction ? 1 : 0) + (bySupervision ? 2 : 0);

/** 1 from 80 points on, 2 below. */
export const scoreState = ({ passPercent }: MeasureProgress) => (passPercent >= 80 ? 1 : 2);

/** Labels of a block. */
export const firstFive = (name: string) => name.slice(0, 5);
export const lastFive = (name: string) => name.slice(-5);

export const hasSubcategories = () => Velmor.config.get('measure:level') == 1;

/** The libraries of measuring hang below the categories or, by a setting, one level deeper. */
export function measuredLibraries(categories: LibraryCategory[]): LibraryRecord[] {
  const parents = hasSubcategories() ? categories.flatMap(({ children }) => children ?? []) : categories;
  return parents.flatMap(({ libraries }) => libraries ?? []);
}

/** The first record that is the room's own, or its floor's and stands for the rooms. */
export function measuredIn(
  records: MeasureProgress[],
  room: MosaicRoom,
  libraryId: string,
  standsForRooms: (floorRecord: MeasureProgress) => boolean = () => true,
): MeasureProgress | undefined {
  const found = records.filter(
    ({ LibraryId, RegionId }) => LibraryId === libraryId && countsFor(RegionId, room, [IdLength.Floor]),
  );
  return (
    found.find((record) => record.RegionId.length !== IdLength.Floor || standsForRooms(record)) ??
    found.find(({ RegionId }) => RegionId === room.id)
  );
}

export function sayingWhyItFailed<Answer>(): MonoTypeOperatorFunction<Answer> {
  return tap({ error: (failure) => toast(failure?.message || '查询出错') });
}
