import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Place } from '@app/core/local/modules/measure-records';

/** Where a problem was marked. The drawing is known only on the page that marked it. */
export interface ProblemPosition extends Partial<
  Pick<TargetValuePoint, 'geomeryPointId' | 'lat' | 'lng' | 'drawingId'>
> {
  drawing?: RegionDrawing;
}

/** What the user tells of a check item that has a problem. */
export interface ItemProblem {
  region?: Place;
  /** The responsible unit and person. */
  company?: { id: string; name: string; aliasName?: string };
  liability?: { id: string; name: string };
  /** In days. */
  timeLimit?: number;
  description?: string;
  value?: ProblemPosition;
}
