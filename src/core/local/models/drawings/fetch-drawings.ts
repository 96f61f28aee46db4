import { Velmor } from '../../../velmor';
import type { LocalFiles } from '../../local-files';
import type { TaskQueue } from '../../task-queue';

const DRAWING = 'drawing-file$';
/** Begins the id of a task that fetches photos. */
export const PHOTOS = 'photo-files$';

/** Fetches the file of each drawing that the rows name; one that cannot be fetched is passed over. */
export function fetchDrawings(files: LocalFiles, rows: { drawingId?: string | null }[], queue: TaskQueue): void {
  const isZoomed = Number(Velmor.config.get('pdf:zoom')) > 0;
  const ids = new Set(rows.map(({ drawingId }) => drawingId));
  for (const id of ids)
    if (id) queue.append({ id: DRAWING + id, observe: files.downFile(id, isZoomed), onErrorResumeNext: true });
}

/** Tells of the drawings and photos that a run has passed over, if it has. */
export function missingFiles({ passedOver, runed }: TaskQueue): string | undefined {
  const isDrawing = (id?: string) => !!id?.startsWith(DRAWING);
  const missing = passedOver.filter(({ id }) => isDrawing(id)).length;
  // The file server refuses addresses that a wrong clock has signed.
  const hint = missing && missing === runed.filter(isDrawing).length ? '，并检查手机时间' : '';
  const photos = passedOver.some(({ id }) => id?.startsWith(PHOTOS)) && '部分照片';
  const lacks = [missing && `有${missing}张图纸`, photos].filter(Boolean).join('和');
  return lacks ? `${lacks}未能下载，请稍后刷新离线包${hint}` : undefined;
}
