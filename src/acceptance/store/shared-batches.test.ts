/*
 * Checks how a waiting batch meets what others have sent under the same number. A phone records
 * one check on top of the package it has fetched, while its api serves the newer state. The tests
 * then run meet, as an upload would, and compare what told reads back: number, check, name, unit
 * and whether the ids still fit together. Later tests break off a move or a stash halfway, leave a
 * panel open, or follow photos and drafts.
 */
import { firstValueFrom as get, lastValueFrom, NEVER, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { BatchRecord, CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { Receipts } from '@app/core/local/transfer/receipts';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { ChoiceRecords } from '@app/measure/area/choice-records';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import { PlaceBatches } from '@app/measure/checks/batch/place-batches';
import type { BatchSelectEvent, BatchSelection } from '@app/measure/select/batch-selection.model';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import { LocalBiz16384 } from './local-biz16384';
import { SharedBatches } from './shared-batches';

const [CONTRACTOR, SUPERVISION] = [2, 1];
const library = { id: 'L', name: '钢筋安装' };
/**
 * One check by the contractor, counted in mainTimes, and none by the supervision. A contractor's
 * first check therefore collides with it, while the supervision's first check can go on with it.
 */
const east = { name: '东段', batchNo: 1, mainTimes: 1, accountabilityUnitId: 'U' };
/** The upload of a colleague broke off between this batch and its check. */
const begun = { name: '东段', batchNo: 1 };
let stages = 0;

/** A phone on which the role checks the first batch of a floor, or begins it, while others have sent `now`. */
async function phone(role: number, part: string, before: Partial<CoreBatchRecord>[], now: Partial<CoreBatchRecord>[]) {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const stage = `STUVK0100100001${String(++stages).padStart(5, '0')}`;
  const region = { id: `${stage}0000100001`, name: '1层' } as Region;
  const served = (rows: Partial<CoreBatchRecord>[]) =>
    rows.map((row): CoreBatchRecord => {
      // The id follows from place, library and number, so a served row with number 1 gets the very
      // id of the batch begun here. The store is declared further down, which works because this
      // runs after it exists.
      const id = local.getBatchId(region, library, null, 0, null, row.batchNo);
      return { id, regionId: region.id, libraryId: 'L', batchNo: 1, ...row };
    });
  // Rebuilds the matter id of each check that the served batches count and looks for the one asked
  // about. With mainTimes 1 and superTimes 1 these are the contractor's first check and the
  // supervision's first.
  const checkOf = (matterId: string) =>
    now.flatMap(({ batchNo, mainTimes = 0, superTimes = 0 }) =>
      [...Array(mainTimes).keys()]
        .map((time) => [CONTRACTOR, time + 1])
        .concat([...Array(superTimes).keys()].map((time) => [SUPERVISION, time + 1]))
        .filter(([by, time]) => local.getMatterId(region, library, null, by, null, batchNo, time) === matterId),
    );
  const api = {
    batchs: {
      batchsQuery: () => of(served(now)),
      // The fifth argument is the matter id. With it, a check that exists answers with a point
      // that isn't the phone's own, so its id counts as taken. Without it, the whole batch is
      // asked about, and its one point lies at another mark.
      targetValues: (...[, , , , id]: string[]) =>
        of(id ? checkOf(id).map(() => ({ id: '01-other', values: [] })) : [{ geomeryPointId: 'other mark' }]),
    },
  };
  const local = new LocalBiz16384(api as unknown as Api, 'STUVK', stage);
  // These names decide what counts as typed by the user: from 一期1层 first 1层 is cut off, then 一期,
  // and nothing is left, so such a batch has no part of its own.
  await get(local.regions.set([{ id: stage, name: '一期', children: [region] } as Region]));
  // The package is stored by building, whose id is the first 25 characters of the region's id: the
  // stage and 00001.
  await get(local.coreBatch.set(served(before), `${stage}00001`));
  const event = { region: { ...region, name: '一期1层' }, library, targets: [{ id: 'T' }] };
  const batches = new PlaceBatches(local, { event } as unknown as BatchSelection, { roleType: role }, PANEL_RULES.new);
  const [listed] = (await batches.list()).batchs;
  const entry = await batches.open(listed);
  if (part) entry.core.name = part;
  local.newTargetValuePoint(entry.targetValues[0], '', '').values = ['3'];
  const { accountabilityUnitId } = entry.core;
  await batches.save(entry, { accountabilityUnitId }, { result: true, ybp: 1 });

  const shared = new SharedBatches(local);
  const told = async () => {
    const [batch] = await get(local.batchs.findAll());
    const [matter] = await get(local.matters.findAll());
    const { batchNo, name, accountabilityUnitId } = (await shared.joined(batch)) as BatchRecord;
    // A move rewrites ids inside the records too. The check must still point at its batch, and its
    // library at the check.
    const isWhole = matter.batchId === batch.id && matter.libraries[0].matterId === matter.id;
    return [batchNo, matter.batchTimes, name, accountabilityUnitId, isWhole];
  };
  return { shared, told, local, region, batches, event: event as BatchSelectEvent };
}

// Expected are number, check, name and unit. In the first case both contractors hold check 1 of
// batch 1, so the phone's batch becomes number 2 and its check stays the first. In the case with
// superTimes 1 on the server, the batch was known before, so the check moves instead: max(1, 1) +
// 1 = 2.
it.each([
  [
    'takes the next number when a colleague has begun another part',
    CONTRACTOR,
    '西段',
    [],
    [east],
    [2, 1, '西段', undefined],
  ],
  ['goes on with the same part of another party', SUPERVISION, '东段', [], [east], [1, 1, '东段', 'U']],
  ['goes on with a batch for which it has no name', SUPERVISION, '', [], [east], [1, 1, '东段', 'U']],
  ['names a batch that has none', SUPERVISION, '西段', [], [{ ...east, name: '一期1层' }], [1, 1, '西段', 'U']],
  [
    'takes the next number when the upload of another part broke off before its check',
    CONTRACTOR,
    '西段',
    [],
    [begun],
    [2, 1, '西段', undefined],
  ],
  ['goes on with the same part without a check', CONTRACTOR, '东段', [], [begun], [1, 1, '东段', undefined]],
  [
    'is the next check when a colleague has checked the batch too',
    SUPERVISION,
    '',
    [east],
    [{ ...east, superTimes: 1 }],
    [1, 2, '东段', 'U'],
  ],
  [
    'leaves what others have changed since',
    SUPERVISION,
    '',
    [east],
    [{ ...east, name: '东段A', accountabilityUnitId: 'V' }],
    [1, 1, '东段A', 'V'],
  ],
  [
    'keeps the name that was given here',
    SUPERVISION,
    '东段B',
    [east],
    [{ ...east, accountabilityUnitId: 'V' }],
    [1, 1, '东段B', 'V'],
  ],
] as const)('a batch that waits %s', async (_, role, part, before, now, expected) => {
  const { shared, told } = await phone(role, part, [...before], [...now]);
  await shared.meet();
  expect(await told()).toEqual([...expected, true]);
});

// Yes takes over the served name and keeps number 1. No gives number 2: in the second case because
// it is the next free one, in the third because batch 2 is the same part, checked by the other
// party alone, whose unit U then applies.
it.each([
  ['yes', [east], [1, 1, '东段', 'U']],
  ['no', [east], [2, 1, '西段', undefined]],
  ['no', [east, { ...east, batchNo: 2, name: '西段' }], [2, 1, '西段', 'U']],
] as const)('asks whether another part of another party is the same: %s', async (said, now, expected) => {
  const { shared, told } = await phone(SUPERVISION, '西段', [], [...now]);
  const question = await shared.meet().catch((failure) => failure);
  expect(question).toBeInstanceOf(UploadQuestion);
  expect(question.text).toContain('与"东段"是同一部位吗？');
  await question.answers[said]();
  // Must pass without asking again: after yes the names agree, after no the batch has left number
  // 1.
  await shared.meet();
  expect(await told()).toEqual([...expected, true]);
});

it.each([
  ['stays with the batch that has its old name', '东段', 1],
  ['leaves the one that a colleague has sent in its place', '西段', 2],
])('a batch that was sent without its check %s', async (_, sentName, expected) => {
  const { local, shared, told } = await phone(CONTRACTOR, '西段', [], [begun]);
  const [batch] = await get(local.batchs.findAll());
  // The receipt holds what this phone sent last. If that was 东段, the batch on the server is its
  // own under an old name, and number 1 stays. If it was 西段, the 东段 found there must be a
  // colleague's, and the batch moves to 2.
  await get(new Receipts(local.batchs).accept([{ ...batch, name: sentName }]));
  await shared.meet();
  expect((await told())[0]).toBe(expected);
});

it('moves past the number of an open panel, which takes nothing along when it is left', async () => {
  const { shared, told, batches } = await phone(CONTRACTOR, '西段', [], [east]);
  // Opens a second, empty panel, which holds number 2. If the waiting batch moved there,
  // discarding the panel would take it along, so it has to get 3.
  const untouched = await batches.open();
  await shared.meet();
  await batches.discard(untouched);
  expect(await told()).toEqual([3, 1, '西段', undefined, true]);
});

it.each(['matters', 'batchs'] as const)(
  'ends a move that broke off at its %s before a new batch begins',
  async (table) => {
    const { local, shared, batches, event } = await phone(CONTRACTOR, '西段', [], [east]);
    // An edit that gives no answer stops the move at this table, as if the app had ended there. It
    // does so once, so the move can be completed later.
    const end = vi.spyOn(local[table].local, 'edit').mockReturnValueOnce(NEVER);
    void shared.meet();
    // By now the move is noted in its own table, which is what the next choice goes by to complete
    // it.
    await vi.waitFor(() => expect(end).toHaveBeenCalled());
    // Choosing the place finishes the move to number 2 first. Otherwise the new panel could take 2
    // as well, and two batches would share one id.
    await ChoiceRecords.find(local, event, { roleType: CONTRACTOR });
    const begun = await batches.open();
    expect([begun.core.batchNo, (await get(local.batchs.findAll())).map(({ batchNo }) => batchNo)]).toEqual([3, [2]]);
  },
);

it('keeps its number where the app ended while it was put aside, and its copy there is deleted', async () => {
  // Ends the app one write later in each round, until putting aside runs through.
  for (let cut = 0, isCut = true; isCut; cut++) {
    const { local, batches } = await phone(CONTRACTOR, '西段', [], []);
    const records = new OfflineRecords(local);
    const [{ targets }] = (await records.list()).data;
    let writes = 0;
    const { files } = Tables.app;
    const write = files.write.bind(files);
    const ending = vi
      .spyOn(files, 'write')
      .mockImplementation((...file) => (writes++ < cut ? write(...file) : Promise.reject(new Error('ended'))));
    isCut = await records.stash(targets[0]).then(
      () => false,
      () => true,
    );
    ending.mockRestore();
    const { dataStash } = await records.list();
    // A cut may leave the batch both waiting and aside. Deleting the copy must not free number 1
    // while the waiting batch still has it, so the next panel has to open with 2.
    if (dataStash.length && (await get(local.matters.find()))) await records.delete(dataStash[0].targets[0], true);
    expect((await batches.open()).core.batchNo, `after write ${cut}`).toBe(2);
  }
});

it('removes all photos that have moved from their old place, also where one had not arrived there', async () => {
  const { local, shared } = await phone(CONTRACTOR, '西段', [], [east]);
  const [{ id: group }] = await get(local.batchs.findAll());
  const photos = ['lost', 'sent'].map((id) => ({ id, uniqueId: id, name: `${id}.jpg`, group }));
  await get(local.files.append(photos));
  // Marks both photos as sent. The move gives such photos new ids and remembers the old ones for
  // deletion.
  await get(local.files.announce(photos.map(({ id }) => id)));
  const asked: string[] = [];
  const _delete = (id: string) => (asked.push(id), id === 'lost' ? throwError(() => ({ status: 404 })) : of(true));
  Object.assign(local.api, { files: { _delete } });
  await shared.meet();
  // The 404 for the first photo must not keep the second from being deleted. The next upload asks
  // for nothing, since the note of the move went with the first.
  for (let upload = 1; upload <= 2; upload++) await shared.removeOldPhotos();
  expect(asked).toEqual(['lost', 'sent']);
});

it('takes a number of its own at another mark on the drawing', async () => {
  const { local, shared, told } = await phone(SUPERVISION, '', [], [east]);
  await get(local.localGeo.set([{ id: 'mark', uniqueId: 'plan', group: '', geometry: '1,1' }]));
  const [matter] = await get(local.matters.findAll());
  // The supervision's check would go on with batch 1, but its points now lie at a mark known on
  // the drawing, while the served point lies at another. So the batch gets number 2.
  for (const point of local.flatMatterChildCollection(matter).values) point.geomeryPointId = 'mark';
  await get(local.matters.addOrUpdate(matter));
  await shared.meet();
  expect((await told()).slice(0, 2)).toEqual([2, 1]);
});

it('keeps a draft apart from the batch that a refresh has brought under its number', async () => {
  const { local, region, batches } = await phone(CONTRACTOR, '西段', [], [east]);
  const [{ id }] = await get(local.batchs.findAll());
  await new OfflineRecords(local).stash({ id, records: [], target: '', lib: '', num: 0 });
  // Brings the colleague's batch under the id that the draft has in the stash. The draft must stay
  // listed there as it was.
  await lastValueFrom(local.coreBatch.download(`${region.id.slice(0, 25)}`).observe);
  const { batchs, batchsStash } = await batches.list();
  expect([batchs.length, batchsStash.length]).toEqual([0, 1]);
  const entry = await batches.open(batchsStash[0]);
  await batches.save(entry, {}, { result: true, ybp: 1 });
  await new SharedBatches(local).meet();
  const stored = await get(local.coreBatch.findAll(null, false, region.id.slice(0, 25)));
  // The move parts the two that shared number 1: the served copy stays under it, and the phone's
  // own goes on as 2.
  expect(stored.map(({ batchNo, name }) => `${batchNo} ${name}`)).toEqual(['1 东段', '2 西段']);
});
