/*
 * Reshapes the answer of a special inspection into the two tables of its report: the check items
 * with their pass rates, and the points to be put right.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import type {
  SpecialExaminationPoint,
  SpecialExaminationReport,
  SpecialExaminationStatistics,
} from '@app/api/v2/safety/special-check.model';

/**
 * The rate is a fraction: 18 of 20 gives 0.9.
 */
export type CheckItem = SpecialExaminationStatistics & { passRate: number };

/** A point that did not pass. */
export interface RectificationRow {
  value: SpecialExaminationPoint;
  categoryId: string;
  categoryName: string;
  regionName: string;
  targetName: string;
}

export interface Examination {
  /** The task's project. */
  regionId: string;
  items: CheckItem[];
  rectifications: RectificationRow[];
}

/** Values that belong to no library count for their check item, and are nobody's to put right. */
export function examination(report?: Partial<SpecialExaminationReport>): Examination {
  // An item without points gets the rate 0, as dividing by its total would give NaN. Missing
  // values become an empty list, on which the steps below rely.
  const items = (report?.inspectionStatistics ?? []).map((item) => ({
    ...item,
    targetValues: item.targetValues ?? [],
    passRate: item.totalNum ? item.passNum / item.totalNum : 0,
  }));
  // Ids are compared as texts, so 0 and "0" are treated alike. A point without a target name shows
  // its target's id.
  const rectifications = items.flatMap(({ categoryId, categoryName, targetValues }) =>
    targetValues
      .filter(({ libraryId, result }) => String(libraryId) !== '0' && result !== PointResult.Pass)
      .map((value) => ({
        value,
        categoryId,
        categoryName,
        regionName: value.regionName ?? '',
        targetName: value.targetName || value.targetId,
      })),
  );
  return { regionId: report?.specialExaminationInfo?.regionId ?? '', items, rectifications };
}
