/*
 * Checks that works on piles get to the stash and back without loss or doubles. A phone has a
 * store of its own; choose, enter and putAside act on it as the user would, and found tells which
 * piles and how many batches lie in either place. The last test ends the app after a growing
 * number of file writes and expects the next choice or upload to put things right.
 */
import { firstValueFrom as get } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { ChoiceRecords } from '@app/measure/area/choice-records';
import type { BatchSelectEvent } from '@app/measure/select/batch-selection.model';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import { LocalBiz16384 } from './local-biz16384';
import { dropCopies } from './pile-works-aside';

/**
 * Counts up so that no phone meets the records of the one before: the first stage is
 * STUVK010010000100001, the second ends in 00002.
 */
let stages = 0;

function phone() {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const stage = `STUVK0100100001${String(++stages).padStart(5, '0')}`;
  const local = new LocalBiz16384({} as Api, 'STUVK', stage);
  const region = { id: `${stage}00009`, name: '桩基工程' } as Region;
  const event = { region, library: { id: 'L', name: '桩基施工记录' }, targets: [{ id: 'T' }] } as BatchSelectEvent;
  const inspector = { roleType: 2 };

  const choose = async () =>
    new ChoiceRecords(local, event, inspector, await ChoiceRecords.find(local, event, inspector));
  const enter = async (choice: ChoiceRecords, pile: string) => {
    local.newTargetValuePoint(choice.data.targetValues[0], pile, pile).values = ['3'];
    await choice.save();
  };
  const putAside = async () => {
    // Takes the first record listed, so something must be waiting when this is called.
    const [{ targets }] = (await new OfflineRecords(local).list()).data;
    await new OfflineRecords(local).stash(targets[0]);
  };
  const pilesOf = (matters: MatterRecord[]) =>
    matters.flatMap((matter) =>
      local.flatMatterChildCollection(matter).values.map(({ geomeryPointId }) => geomeryPointId),
    );
  // The counts of batches stand in the order waiting, aside: [0, 1] means that the one batch lies
  // in the stash.
  const found = async () => ({
    waiting: pilesOf(await get(local.matters.findAll())),
    aside: pilesOf(await get(local.stashMatters.findAll())),
    batches: [(await get(local.batchs.findAll())).length, (await get(local.stashBatchs.findAll())).length],
  });
  return { local, choose, enter, putAside, found };
}

it('goes on from the works on piles that were put aside, and puts all of them aside again', async () => {
  const { choose, enter, putAside, found } = phone();
  // From the second round on, choosing brings back what was put aside, so ZH2 joins ZH1 in the
  // same batch and both go to the stash together.
  for (const pile of ['ZH1', 'ZH2', 'ZH3']) {
    await enter(await choose(), pile);
    await putAside();
  }
  expect(await found()).toEqual({ waiting: [], aside: ['ZH1', 'ZH2', 'ZH3'], batches: [0, 1] });
  await choose();
  expect(await found()).toEqual({ waiting: ['ZH1', 'ZH2', 'ZH3'], aside: [], batches: [1, 0] });
});

it('keeps what was put aside before other piles were begun', async () => {
  const { local, choose, enter, putAside, found } = phone();
  await enter(await choose(), 'ZH1');
  // Copies taken while ZH1 is the one pile recorded; they are written to the stash below.
  const [before, batch] = [await get(local.matters.findAll()), await get(local.batchs.findAll())];
  await putAside();
  await enter(await choose(), 'ZH2');
  // As an earlier version left it.
  const isFirst = (matter: MatterRecord) => {
    const [{ targets }] = matter.libraries;
    targets[0].values = targets[0].values.filter(({ geomeryPointId }) => geomeryPointId !== 'ZH1');
    return matter;
  };
  // Choosing for ZH2 has brought ZH1 back as well. It is taken out here and laid in the stash
  // again, so that one batch has ZH2 waiting and ZH1 aside. Putting ZH2 aside must then add to the
  // stash, not replace what lies there.
  await get(local.matters.local.edit((rows) => rows.map(isFirst)));
  await get(local.stashMatters.set(before));
  await get(local.stashBatchs.set(batch));

  await putAside();
  expect(await found()).toEqual({ waiting: [], aside: ['ZH1', 'ZH2'], batches: [0, 1] });
});

it.each([false, true])(
  'loses and doubles nothing where the app ends among the writes (upload: %s)',
  async (uploads) => {
    // The cut is the number of writes that still succeed. It grows from 0 until a choice runs
    // through, so the test needs no count of the writes, and the uncut run is checked too.
    for (let cut = 0, isCut = true; isCut; cut++) {
      const { local, choose, enter, putAside, found } = phone();
      await enter(await choose(), 'ZH1');
      await putAside();

      let writes = 0;
      const { files } = Tables.app;
      // Bound before the spy takes its place; otherwise the mock would call itself.
      const write = files.write.bind(files);
      const ending = vi
        .spyOn(files, 'write')
        .mockImplementation((...file) => (writes++ < cut ? write(...file) : Promise.reject(new Error('ended'))));
      isCut = await choose().then(
        () => false,
        () => true,
      );
      ending.mockRestore();
      // A cut between the write to the waiting records and the removal from the stash leaves ZH1
      // in both. The upload's clean-up may leave it in either place, but once.
      if (uploads) {
        await dropCopies(local);
        const { waiting, aside } = await found();
        expect([...waiting, ...aside], `after write ${cut}`).toEqual(['ZH1']);
      }
      await choose();
      expect(await found(), `after write ${cut}`).toEqual({ waiting: ['ZH1'], aside: [], batches: [1, 0] });
    }
  },
);
