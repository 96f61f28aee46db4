/*
 * Runs `fetchDrawings` on a real queue with a stubbed `fetch`, and checks the load, the table
 * writes and the message about missing files.
 */
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { Velmor } from '../../../velmor';
import { VelmorEvent } from '../../../velmor-event';
import { LocalFiles } from '../../local-files';
import { Tables } from '../../storage/tables';
import { TaskQueue } from '../../task-queue';
import { fetchDrawings, missingFiles } from './fetch-drawings';

it('fetches six drawings at a time, writes their records together, and names those that lack', async () => {
  new VelmorEvent();
  Velmor.file = 'http://files';
  let [running, most] = [0, 0];
  // The pause lets fetches overlap; without it `running` would fall again at once and `most` stay
  // at 1.
  vi.stubGlobal('fetch', async (url: string) => {
    most = Math.max(most, ++running);
    await new Promise((resolve) => setTimeout(resolve, 5));
    running--;
    return { ok: !url.includes('gone'), status: 404, blob: async () => new Blob(['plan']) };
  });
  const write = vi.spyOn(Tables.app.files, 'write');

  const files = new LocalFiles(null, 'e', 'plans');
  const ids = Array.from({ length: 30 }, (_, index) => (index === 7 ? 'gone' : `plan-${index}`));
  const queue = new TaskQueue();
  // The 32 rows hold one repeated id and one null, which leaves 30 drawings.
  fetchDrawings(
    files,
    [...ids, ids[0], null].map((drawingId) => ({ drawingId })),
    queue,
  );
  await lastValueFrom(queue.create());

  // One of 30 failed, so the hint about the phone's clock stays away.
  expect(missingFiles(queue)).toBe('有1张图纸未能下载，请稍后刷新离线包');
  expect(most).toBe(6);
  // Thirty drawings fit in one part of 100.
  expect(write.mock.calls.filter(([path]) => path.startsWith('data/'))).toHaveLength(1);
  const kept = (await firstValueFrom(files.findAll())).map(({ id }) => id);
  expect(kept).toEqual(ids.filter((id) => id !== 'gone'));
  expect(kept.every((id) => files.toLocal(id))).toBe(true);
  write.mockRestore();
  vi.unstubAllGlobals();
});
