/*
 * Chooses the style classes of a drawing point. The first target's icon wins over the role's
 * shape, and a missing icon or colour simply adds no class.
 */
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { Velmor } from '../../velmor';

const shapes: Record<number, string> = {
  1: 'qv-circle',
  2: 'qv-hexagon',
  4: 'qv-circle',
  16: 'qv-square',
  32: 'qv-rhombus',
  64: 'qv-triangle',
  128: 'qv-pentagon',
};

export const roleShape = (roleType: number) => shapes[roleType] ?? 'qv-circle';

/**
 * The order is the ranking: the first result found among the point's results decides, so one Burst
 * outweighs any number of passes.
 */
const colours = [
  [PointResult.Burst, 'red'],
  [PointResult.Fail, 'yellow'],
  [PointResult.Pass, 'green'],
] as const;

/** The style classes of a point on the drawing: its target's icon or its role's shape, and the worst of its results. */
export function pointIcon(
  targetValues: { values: Pick<TargetValuePoint, 'geomeryPointId' | 'result'>[] }[],
  targets: Pick<LibraryTarget, 'icon'>[],
  geomeryPointId: string,
  roleType: number,
  isPlain?: boolean,
): Record<string, boolean> {
  // Unlike `roleShape`, this has no fallback, so an unlisted role gets no shape unless the setting
  // asks for circles.
  const shape = Velmor.config.get('measure:point:circle') ? 'qv-circle' : shapes[roleType];
  const icon = targets[0]?.icon || (isPlain ? undefined : shape);
  const results = targetValues
    .flatMap(({ values }) => values)
    .filter((point) => point.geomeryPointId === geomeryPointId)
    .map(({ result }) => result);
  const colour = colours.find(([result]) => results.includes(result))?.[1];
  return Object.fromEntries([icon, colour].filter(Boolean).map((name) => [name, true]));
}
