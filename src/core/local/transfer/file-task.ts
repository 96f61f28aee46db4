import { map, type Observable } from 'rxjs';
import type { Task, TaskQueue } from '../task-queue';
import { asking } from './download-table';

/** Fetches one of many files, which may begin before the task's turn. One that doesn't come is passed over. */
export const fileTask = <File>({ patiently }: TaskQueue, fetch: Observable<File>): Task<File[]> => ({
  ...asking(() => patiently(fetch).pipe(map((file) => [file]))),
  onErrorResumeNext: true,
});
