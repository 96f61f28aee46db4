/*
 * Uploads groups of preset points to a fake server that holds the list theirs, and compares the
 * ids that arrive. What is sent follows from three states of a group: as it was opened, as the
 * user left it, and as the server has it at the upload. The setting checkextend is on, so a point
 * without a design value goes out only if the server has it.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { MeasurePointCtrl } from '../packages/measure-point-ctrl';

const point = (id: string, extend: string, group = 'a'): DrawingGeometry => ({
  ...{ id, group, extend },
  ...{ uniqueId: 'plan', geometry: '1,2' },
});

/**
 * Gives each test a region id of its own, and so a table of its own, which keeps rows from
 * carrying over.
 */
let count = 0;
let local: MeasurePointCtrl;
let theirs: DrawingGeometry[];
let sent: (string | null)[];

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.config.set({ 'measure:point:checkextend': true });
  sent = [];
  const drawings = {
    query: (_: string, group: string) =>
      group === 'refused' ? throwError(() => ({ status: 400, msg: '图纸已停用' })) : of(theirs),
    // The push returns the new length of sent, so the answer is true once an id has arrived.
    batchs: (_: string, points: DrawingGeometry[]) => of(sent.push(...points.map(({ id }) => id)) > 0),
  };
  local = new MeasurePointCtrl({ drawings } as unknown as Api, 'STUVK', `points${count++}`);
  vi.spyOn(local.measureGeo, 'download').mockReturnValue({ observe: of([]) });
});

const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));

const mine = point('mine', '5');
const valueless = point('theirs', '');
const sentBy = (creatorUserId: string) => Object.assign(point('theirs', ''), { creatorUserId });

// The columns after the name are begun, own, the server's points and the ids expected. In the
// third row theirs was there on opening but is not in own, so it counts as removed and is not
// taken back from the server.
it.each<[string, DrawingGeometry[], DrawingGeometry[], DrawingGeometry[], string[]]>([
  ['a colleague has placed since', [], [mine], [valueless], ['theirs', 'mine']],
  ['came with the package', [valueless], [valueless, mine], [valueless], ['theirs', 'mine']],
  ['the user has removed', [valueless], [mine], [valueless], ['mine']],
  ['the user has removed and a colleague sent again', [valueless], [mine], [sentBy('1005')], ['mine']],
  ['a colleague has removed', [valueless], [valueless, mine], [], ['mine']],
  ['is new here', [], [point('new', ''), mine], [], ['mine']],
])('where only points with a value are sent, does right by one without that %s', async (_, begun, own, now, ids) => {
  theirs = now;
  await firstValueFrom(local.localMeasureGeo.setGroup('a', own, begun));
  await upload();
  expect(sent).toEqual(ids);
});

it('leaves the points of a colleague in a group that is changed again before it has left the phone', async () => {
  theirs = [point('theirs', '7')];
  // Nothing is cleared between the rounds, so the second sends the whole group again, with mine
  // once although theirs now holds it too.
  for (const own of [[mine], [mine, point('later', '6')]]) {
    await firstValueFrom(local.localMeasureGeo.setGroup('a', own, []));
    await upload();
    theirs.push(mine);
  }
  expect(sent).toEqual(['theirs', 'mine', 'theirs', 'mine', 'later']);
});

it('keeps the group that the server refuses to tell, and sends the others', async () => {
  theirs = [];
  await firstValueFrom(local.localMeasureGeo.setGroup('refused', [point('1', '5', 'refused')], []));
  await firstValueFrom(local.localMeasureGeo.setGroup('a', [mine], []));
  await upload();
  await local.clearBatchs('sent');
  expect([sent, await local.whyRefused()]).toEqual([['mine'], '图纸已停用']);
  expect(await firstValueFrom(local.localMeasureGeo.findAll())).toHaveLength(1);
});
