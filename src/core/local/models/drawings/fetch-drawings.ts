import { Velmor } from '../../../velmor';
import type { LocalFiles } from '../../local-files';
import type { TaskQueue } from '../../task-queue';

const DRAWING = 'drawing-file$';

/** Fetches the file of each drawing that the rows name; one that cannot be fetched is passed over. */
export function fetchDrawings(files: LocalFiles, rows: { drawingId?: string | null }[], queue: TaskQueue): void {
  const isZoomed = Number(Velmor.config.get('pdf:zoom')) > 0;
  const ids = new Set(rows.map(({ drawingId }) => drawingId));
  for (const id of ids)
    if (id) queue.append({ id: DRAWING + id, observe: files.downFile(id, isZoomed), onErrorResumeNext: true });
}

/** How many drawings a run has passed over. */
export function missingDrawings({ passedOver }: TaskQueue): number {
  return passedOver.filter(({ id }) => id?.startsWith(DRAWING)).length;
}
