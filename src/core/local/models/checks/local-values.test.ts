// @vitest-environment jsdom
import { firstValueFrom, lastValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalValues } from './local-values';

it('keeps of the values where each batch has marks, and for which targets', async () => {
  const point = (id: string, batchId: string, targetId: string, geomeryPointId?: string) => ({
    ...{ id, batchId, targetId, geomeryPointId },
    ...{ regionId: 'floor', libraryId: 'walls', values: ['3'], targetName: 'even' },
  });
  // Points 2 and 3 have no mark, one empty and one missing, and drop out. Point 4 repeats batch,
  // target and mark of point 1, so the first wins. Points 5, 6 and 7 each differ from it in one of
  // these: target, batch, mark.
  const answer = [
    point('1', 'a', 'even', 'mark'),
    point('2', 'a', 'even', ''),
    point('3', 'a', 'even'),
    point('4', 'a', 'even', 'mark'),
    point('5', 'a', 'plumb', 'mark'),
    point('6', 'b', 'even', 'mark'),
    point('7', 'a', 'even', 'other'),
  ];
  const api = { batchs: { targetValues: () => of(answer) } } as unknown as Api;
  const table = new LocalValues(api, 'STUVK', 'stage', 'test', 16384);
  await lastValueFrom(table.download('building').observe);
  // The rows are stored by building, so the read needs the suffix that the download was given.
  const kept = await firstValueFrom(table.findAll(null, false, 'building'));
  expect(kept.map(({ id }) => id)).toEqual(['1', '5', '6', '7']);
  expect(kept[0]).not.toHaveProperty('values');
});
