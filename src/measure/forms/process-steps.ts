import { map, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { bareId } from '@app/core/local/modules/joined-check';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { BatchSelection } from '../select/batch-selection.model';

/** The id of the point when a form is about the whole region. */
const NO_POINT = 'fyw';
/** The pile type of targets that name none. */
const OTHER_TYPE = '其它';

/** A target at one point, which is done once it has as many photos as its `flags` say. */
export interface ProcessStep extends LibraryTarget {
  value: TargetValueRecord;
  /** The group of its photos. */
  group: string;
  /** How many photos it has. */
  piclength: number;
  /** 1 with enough photos. */
  result: number;
  /** The server has the step already. */
  disable: boolean;
  /** "true" while its photos are unfolded. */
  ts: 'true' | 'false';
}

/** The steps of the current point. A step that is done has a point in the matter. */
export class ProcessSteps {
  readonly pointId: string;
  readonly all: ProcessStep[];
  /** Those that had a point when the form was opened. */
  private readonly begun = new Map<ProcessStep, TargetValuePoint>();

  constructor(
    private readonly local: LocalMeasure,
    private readonly data: BatchSelection,
  ) {
    this.pointId = data.marker?.id ?? NO_POINT;
    this.all = (data.event.targets ?? []).flatMap((target): ProcessStep[] => {
      const value = data.targetValues.find(({ targetId }) => targetId === target.id);
      const group = `${local.model}-att-${data.matter.regionId}-${target.id}-${this.pointId}`;
      return value ? [{ ...target, value, group, piclength: 0, result: 0, disable: false, ts: 'false' }] : [];
    });
    for (const step of this.all) {
      const point = this.pointOf(step);
      if (point) this.begun.set(step, point);
    }
  }

  ofType(pileType?: string): ProcessStep[] {
    return this.all.filter(({ extend }) => !pileType || (extend || OTHER_TYPE) === pileType);
  }

  /** The server keeps a pile's values under the region of all piles, or under the pile itself. */
  markUploaded(): Observable<void> {
    const { region, library } = this.data.event;
    return this.local.remoteValues
      .findAll(
        (row) => row.geomeryPointId === this.pointId && row.libraryId === library.id,
        false,
        buildingOf(region.id),
      )
      .pipe(
        map((rows) => {
          for (const step of this.all) {
            const regions = [region.id, step.value.regionId];
            step.disable = rows.some(({ targetId, regionId }) => targetId === step.id && regions.includes(regionId));
          }
        }),
      );
  }

  count(step: ProcessStep, photos: number): void {
    step.piclength = photos;
    step.result = photos < (step.flags ?? 0) ? 0 : PointResult.Pass;
    if (!step.result) this.removePoint(step);
    else if (photos) this.addPoint(step);
  }

  /**
   * With the saving, the steps that need no photo are done, too. Who only looks at a pile has done none, and what the
   * server has is not done anew.
   */
  complete(steps: ProcessStep[]): void {
    for (const step of steps) if (step.result && !step.disable) this.addPoint(step);
  }

  private addPoint(step: ProcessStep): void {
    if (this.pointOf(step)) return;
    const { marker } = this.data;
    const [lat, lng] = marker?.latlng?.map(String) ?? [];
    const point = this.local.newTargetValuePoint(step.value, this.pointId, step.group, lat, lng, marker?.drawingId);
    point.compareValue = 0;
  }

  /** Takes back the points that were added since the form was opened, but for those of the given steps. */
  withdraw(kept: ProcessStep[] = []): void {
    for (const step of this.all) if (!this.begun.has(step) && !kept.includes(step)) this.removePoint(step);
  }

  /** Some were done when the form was opened. */
  get isBegun(): boolean {
    return this.begun.size > 0;
  }

  /** The points of the steps that are no longer done. */
  get undone(): string[] {
    return [...this.begun].flatMap(([step, point]) => (this.pointOf(step) ? [] : bareId(point)));
  }

  private pointOf({ value }: ProcessStep): TargetValuePoint | undefined {
    return value.values.find(({ geomeryPointId }) => geomeryPointId === this.pointId);
  }

  private removePoint({ value }: ProcessStep): void {
    value.values = value.values.filter(({ geomeryPointId }) => geomeryPointId !== this.pointId);
  }
}
