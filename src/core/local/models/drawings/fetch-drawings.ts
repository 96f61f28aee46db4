import { defer } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { inParts } from '../../../values/in-parts';
import type { LocalFiles } from '../../local-files';
import type { Task, TaskQueue } from '../../task-queue';
import { fileTask } from '../../transfer/file-task';
import { isPhotoTask } from '../../transfer/photo-tasks';

const DRAWING = 'drawing-file$';
/** The drawings whose records share a write of the table. */
const DRAWINGS = 100;

/** Fetches the file of each drawing that the rows name; one that cannot be fetched is passed over. */
export function fetchDrawings(files: LocalFiles, rows: { drawingId?: string | null }[], queue: TaskQueue): void {
  const ids = new Set(rows.flatMap(({ drawingId }) => drawingId || []));
  for (const part of inParts([...ids], DRAWINGS)) {
    const fetched: FileRecord[] = [];
    const drawings = part.map((id): Task<FileRecord[]> => ({
      id: DRAWING + id,
      ...fileTask(queue, files.fetch(id)),
      callback: ([file]) => void fetched.push(file),
    }));
    queue.append([...drawings, { observe: defer(() => files.append(fetched)) }]);
  }
}

/** Tells of the drawings and photos that a run has passed over, if it has. */
export function missingFiles({ passedOver, runed, isFull }: TaskQueue): string | undefined {
  const isDrawing = (id?: string) => !!id?.startsWith(DRAWING);
  const missing = passedOver.filter(({ id }) => isDrawing(id)).length;
  // The file server refuses addresses that a wrong clock has signed.
  const hint = missing && missing === runed.filter(isDrawing).length ? '，并检查手机时间' : '';
  const photos = passedOver.some(isPhotoTask) && '部分照片';
  const lacks = [missing && `有${missing}张图纸`, photos].filter(Boolean).join('和');
  if (!lacks) return undefined;
  return isFull
    ? `手机存储空间不足，${lacks}未能下载，请清理后刷新离线包`
    : `${lacks}未能下载，请稍后刷新离线包${hint}`;
}
