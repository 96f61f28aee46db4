/*
 * Runs the packages against an in-memory IndexedDB and a stub API. One group of cases checks when
 * an upload sends a notice, the other which waiting photos count as ready to be sent.
 */
import 'fake-indexeddb/auto';
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, it, vi } from 'vitest';
import type { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { photoGroup } from './local-scene';
import { LocalScenePackages } from './local-scene-packages';

/**
 * The sample report has no description, so its place in the text stays empty. The date is matched
 * by shape only, as it is the day of the run.
 */
const notice = expect.objectContaining({
  projectId: 'P7',
  content: expect.stringMatching(
    /^青溪湾形象进度已上报，上报时间：[\d-]{10}，施工阶段：桩基，形象进度情况：，请知悉！$/,
  ),
});

// An accepted upload without reports still sends an empty list; a refused one sends nothing, and
// neither does the site `STUVK`.
it.each([
  ['MIRNA', 1, 'takes', [[{ data: [notice] }, { appends: true }]]],
  ['MIRNA', 0, 'takes', [[{ data: [] }, { appends: true }]]],
  ['MIRNA', 1, 'refuses', []],
  ['STUVK', 1, 'takes', []],
])(
  'on %s tells of an upload with %i reports only as it should when the server %s it',
  async (site, count, answer, calls) => {
    new VelmorEvent();
    Velmor.config = new AppConfig();
    const sendWarningMessage = vi.fn(() => of(true));
    const realScenePut = () => (answer === 'takes' ? of(true) : throwError(() => ({ msg: '保存失败' })));
    const api = { regions: { realScenePut }, sourceExtension: { sendWarningMessage } } as unknown as Api;
    const packages = new LocalScenePackages(api, site);
    // Table names contain the region's id, so each case gets an id of its own and finds no rows
    // left by another.
    const project = packages.packageOf({ id: `${site}010010000${count}${answer}`, name: '青溪湾', tags: 'P7' });
    const { localSceneList } = packages.getItem(project.id);
    const reports = [{ id: 'a', reportDate: '2026-05-20', phaseName: '桩基' }].slice(0, count);
    await firstValueFrom(localSceneList.set(reports));

    // Either callback ends the wait, so a refused upload doesn't hang the test.
    await new Promise((ended) => packages.upload(project, project, ended, ended));

    expect(sendWarningMessage.mock.calls).toEqual(calls);
  },
);

// `gate` passes because a stored shape has that id, `tower` because the photo lies in `epcUp`,
// which needs no shape. A photo of a report not yet saved matches neither and is held back.
it.each([
  ['files', 'gate', true],
  ['files', 'unsaved-report', false],
  ['epcUp', 'tower', true],
] as const)('uploads a photo in %s of "%s", which no report has: %s', async (table, id, isSent) => {
  Velmor.config = new AppConfig();
  const scene = new LocalScenePackages({} as Api, 'STUVK').getItem(`STUVK010010000${table}-${id}`);
  // The name must equal that of the shapes table in `LocalScene`, which reads these rows to find
  // the groups it knows.
  await firstValueFrom(new LocalTable(`scene_shapes_${scene.regionId}`).append([{ id: 'gate' }]));
  const photo = { id: 'f', uniqueId: 'f', name: 'f.jpg', group: photoGroup(scene.regionId, id) };
  await firstValueFrom(scene[table].append([photo]));
  expect(await firstValueFrom(scene.hasOffline())).toBe(isSent);
});
