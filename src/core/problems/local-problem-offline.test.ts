/*
 * Plays the phone's side of open problems against hand-made server answers. A test puts downloaded
 * problems into `remoteResults`, the user's steps into `localRecord` and his reassignments into
 * `localResutUser`, then uploads. It checks what was posted, what still waits, and whether the
 * upload ended with an `UploadQuestion`. The last two tests turn to the download and to the photos
 * of a step that is not finished. Many tests change the last digit of the stage's id, which keeps
 * their data apart.
 */
import { firstValueFrom, lastValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import { RectifyAction, type RectifySubmission } from '@app/api/v2/checks/problem.model';
import { AppConfig } from '../app-config';
import { TaskQueue } from '../local/task-queue';
import { UploadQuestion } from '../local/transfer/upload-question';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalProblemOffline } from './local-problem-offline';
import { replyGroup } from './problem-photos';

const STAGE = 'STUVK010010000100001';
/**
 * Each level adds five digits, so a region's id starts with the id of what it lies in.
 */
const BUILDING = `${STAGE}00002`;
const problem = { id: 'p', batchType: 256, regionId: `${BUILDING}00001` };

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

it('sends a reassignment before its action, once, and keeps both until it knows the new state', async () => {
  const bodies: RectifySubmission[][] = [];
  let asked = 0;
  let results = throwError(() => new Error('connection lost')) as unknown;
  const batchs = {
    // `push` returns the new length, so the server's answer is true here.
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) => of(bodies.push(body) > 0),
    // Before the upload its answer waits for a verdict.
    batchResults: () => (asked++ ? results : of([{ ...problem, rectifyStatus: 16 }])),
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', STAGE);
  const upload = async () => {
    // The second callback ends the upload and the third fails it; the first is not needed here.
    await new Promise((done, fail) => local.upload(() => undefined, done, fail));
    await local.clearBatchs('sent');
  };
  const state = async () => [
    (await firstValueFrom(local.shownProblems(BUILDING)))[0].compareValue,
    await firstValueFrom(local.hasOffline()),
  ];

  await firstValueFrom(local.remoteResults.set([{ ...problem, rectifyStatus: 16 } as never], BUILDING));
  await firstValueFrom(local.localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));
  expect(await state()).toEqual([2, true]);
  await firstValueFrom(local.localRecord.addOrUpdate({ ...problem, records: [{ action: 2, remark: '', values: '' }] }));

  // The post arrives, but the query for the new state fails. The upload still ends well, and the
  // problem goes on counting as waiting.
  await upload();
  expect(await state()).toEqual([1, true]);

  // Now the new state can be learnt: nothing waits any more, and this upload posts an empty list,
  // so neither step goes up twice.
  results = of([{ ...problem, rectifyStatus: 4 }]);
  await upload();
  expect(await state()).toEqual([1, false]);
  // Both steps share one body, and their order counts: the reassignment, as action 32, stands
  // before the user's own action.
  expect(bodies).toMatchObject([
    [{ liabilityId: '1011', records: [{ action: 32 }] }, { records: [{ action: 2 }] }],
    [],
  ]);
});

// After the title come the action kept on the phone, the number of steps the user had seen when he
// took it, and whether the upload must ask him.
it.each([
  ['asks about a verdict on an earlier answer', RectifyAction.ConfirmDone, 2, true],
  ['asks about a verdict when another answer has followed', RectifyAction.ConfirmDone, 3, true],
  ['asks about it also where the list of open problems is empty', RectifyAction.ConfirmUnable, 3, true],
  ['asks about the closing of a problem that has been answered', RectifyAction.Close, 3, true],
  ['asks about an answer to what was asked before the return', RectifyAction.Submit, 1, true],
  ['sends a verdict on the latest answer', RectifyAction.ConfirmDone, 4, false],
])('%s', async (_, action, knownSteps, isAsked) => {
  // The server has four steps. A verdict with `knownSteps` 2 was meant for the first answer; with
  // 3 the second answer was still unknown. An answer with 1 was given without knowing of the
  // return. With 4 nothing has happened since, so the verdict goes up unasked.
  const steps = [RectifyAction.Raise, RectifyAction.Submit, RectifyAction.Reject, RectifyAction.Submit];
  const now = { ...problem, rectifyStatus: 16, rectifyRecords: steps.map((status) => ({ status })) };
  const sent: RectifySubmission[] = [];
  const batchs = {
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) => of(sent.push(...body) > 0),
    // With no list of open problems, the state can only come from `batchResultsGet`.
    batchResults: () => of(action === RectifyAction.ConfirmUnable ? null : [now]),
    batchResultsGet: () => of(now),
    // The same user's from another phone.
    queryCoreBatchsRectifyRecord: () => of([{ status: action, groupId: 'g', remark: '' }]),
  };
  // The action's number becomes part of the stage's id, so cases with different actions do not
  // share a stage.
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', `${STAGE.slice(0, -1)}${4 + action}`);
  const records = [{ action, groupId: 'g', remark: '', values: '' }];
  await firstValueFrom(local.remoteResults.set([now as never], BUILDING));
  await firstValueFrom(local.localRecord.addOrUpdate({ ...problem, knownSteps, records }));
  const uploaded = new Promise((done, fail) => local.upload(() => undefined, done, fail));
  if (isAsked) await expect(uploaded).rejects.toBeInstanceOf(UploadQuestion);
  else await uploaded;
  // `knownSteps` stays on the phone: this comparison would fail if it were in the body.
  expect(sent).toEqual(isAsked ? [] : [{ ...problem, records }]);
});

it('a reassignment goes the way of the verdict that it was made with', async () => {
  const steps: number[] = [RectifyAction.Raise, RectifyAction.Submit];
  const sent: number[] = [];
  // Built anew for each request, so a step pushed to `steps` later shows in the next answer.
  const now = () => ({ ...problem, rectifyStatus: 16, rectifyRecords: steps.map((status) => ({ status })) });
  const batchs = {
    // It arrives, but its answer is lost.
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) => {
      sent.push(...body.map(({ records }) => records[0].action!));
      return body.length ? throwError(() => new Error('connection lost')) : of(true);
    },
    // Once something has arrived, the problem is gone from the open list; its state and the log
    // then come from the two queries below.
    batchResults: () => of(sent.length ? [] : [now()]),
    batchResultsGet: () => of({ ...now(), rectifyStatus: 128 }),
    queryCoreBatchsRectifyRecord: () => of(sent.map((status) => ({ status, groupId: 'g', remark: '' }))),
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', `${STAGE.slice(0, -1)}7`);
  const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
  const judge = async () => {
    const records = [{ action: RectifyAction.ConfirmDone, groupId: 'g', remark: '', values: '' }];
    await firstValueFrom(local.localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));
    await firstValueFrom(local.localRecord.addOrUpdate({ ...problem, knownSteps: steps.length, records }));
  };
  await judge();
  // The server now has three steps, while the verdict was made knowing two.
  steps.push(RectifyAction.Unable);
  // Turns the rejection into a value. An upload that asked nothing would leave no `answers` to
  // call, and the test would fail there.
  const question = await upload().catch((asked: UploadQuestion) => asked);
  await (question as UploadQuestion).answers.yes();
  // `yes` gives up the verdict here and the reassignment along with it: nothing waits, and nothing
  // was sent.
  expect([await firstValueFrom(local.hasOffline()), sent]).toEqual([false, []]);

  // Made again with all three steps known, so this time no question stands in the way.
  await judge();
  await expect(upload()).rejects.toThrow('connection lost');
  await upload();
  // The first upload sent both steps and the second added none, although the phone never got an
  // answer to the first.
  expect(sent).toEqual([RectifyAction.Divide, RectifyAction.ConfirmDone]);
});

// After the title come the unit noted with the answer, the unit in the downloaded package, the
// unit that has the problem now, and whether the user is asked. `B` stands for his present unit.
// Without a noted unit the package's one is compared instead: `A` against `A` is silent, `A`
// against `C` asks.
it.each([
  ['is asked nothing while that one still has the problem', { knownUnit: 'A' }, undefined, 'A', false],
  ['is told when another unit has it', { knownUnit: 'A' }, undefined, 'C', true],
  ['is asked nothing when his present unit has it', { knownUnit: 'A' }, undefined, 'B', false],
  [
    'is asked nothing where an earlier build has kept the answer, and the package is still that one’s',
    {},
    'A',
    'A',
    false,
  ],
  ['is told of another unit, also where an earlier build has kept the answer', {}, 'A', 'C', true],
])('who has answered for one unit and works for another %s', async (_, noted, packaged, now, isAsked) => {
  const sent: RectifySubmission[] = [];
  const open = { ...problem, targetName: '裂缝', rectifyStatus: 4, accountabilityUnitId: now };
  const batchs = {
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) => of(sent.push(...body) > 0),
    // Only the present unit's problems are in the list; for `A` and `C` the state has to come from
    // `batchResultsGet`.
    batchResults: () => of(now === 'B' ? [open] : []),
    batchResultsGet: () => of(open),
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', `${STAGE.slice(0, -1)}5`);
  await firstValueFrom(
    local.remoteResults.set(
      packaged ? [{ ...open, accountabilityUnitId: packaged } as never] : [],
      `${local.regionId}00002`,
    ),
  );
  // Lies in the building under which the package was stored above, since its id only adds five
  // digits to that one's.
  const place = { ...problem, regionId: `${local.regionId}0000200001` };
  await local.clearBatchs();
  const records = [{ action: RectifyAction.Submit, groupId: 'g', remark: '', values: '' }];
  await firstValueFrom(local.localRecord.set([{ ...place, ...noted, records }]));
  await firstValueFrom(local.localResutUser.set([{ ...place, ...noted, liabilityId: '1011' }]));
  const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
  // Makes one value of both outcomes: undefined when the upload went through, the question's text
  // when it asked.
  const asked = await upload().then(
    () => undefined,
    ({ text }: UploadQuestion) => text,
  );
  expect(asked).toEqual(isAsked ? expect.stringContaining('“裂缝”：该问题已改派其他单位') : undefined);
  // As above, the reassignment goes before the answer; `knownUnit` is in neither.
  expect(sent).toEqual(
    isAsked
      ? []
      : [
          { ...place, liabilityId: '1011', records: [expect.objectContaining({ action: 32 })] },
          { ...place, records },
        ],
  );
});

const refused = throwError(() => ({ status: 400, msg: '参数错误' }));

it('sends an answer to an unknown return once the user says so, also where the server refuses its log', async () => {
  const steps: number[] = [RectifyAction.Raise, RectifyAction.Submit];
  const sent: RectifySubmission[] = [];
  let isLost = true;
  const batchs = {
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) =>
      isLost ? throwError(() => new Error('connection lost')) : of(sent.push(...body) > 0),
    batchResults: () =>
      of([{ ...problem, targetName: '裂缝', rectifyStatus: 4, rectifyRecords: steps.map((status) => ({ status })) }]),
    queryCoreBatchsRectifyRecord: () => refused,
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', `${STAGE.slice(0, -1)}9`);
  const records = [{ action: RectifyAction.Submit, groupId: 'g', remark: '', values: '' }];
  // Two steps known and two on the server: the first upload asks nothing and fails only on the
  // connection.
  await firstValueFrom(local.localRecord.addOrUpdate({ ...problem, knownSteps: 2, records }));
  const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
  await expect(upload()).rejects.toThrow('connection lost');

  isLost = false;
  // A further return is another matter than the one that he has agreed to overrule.
  for (const others of [[RectifyAction.Reject], [RectifyAction.Submit, RectifyAction.Reject]]) {
    // The server's steps grow from two to three, then to five. The consent given at three does not
    // cover the return at five, so the second round has to ask again.
    steps.push(...others);
    const question = await upload().catch((asked: UploadQuestion) => asked);
    expect(question).toMatchObject({ text: '“裂缝”：该问题已退回整改。再次上传将以您的为准' });
    await (question as UploadQuestion).answers.yes();
  }
  await upload();
  // Exactly one submission: the uploads in the loop stopped at their question, and only the one
  // after the last `yes` posted it.
  expect(sent).toEqual([{ ...problem, records }]);
});

// The middle column replaces the server's answers for the problem `p`; the last one is the reason
// that the user must get to read.
it.each([
  ['tells nothing of its building', { batchResults: refused }, '参数错误'],
  ['tells nothing of it', { batchResultsGet: refused }, '参数错误'],
  ['answers nothing about it', { batchResultsGet: of(null) }, '服务器未答复该问题的状态'],
  ['answers an empty text about it', { batchResultsGet: of('') }, '服务器未答复该问题的状态'],
  [
    'refuses its answer',
    { batchResults: of([{ ...problem, rectifyStatus: 4 }]), rectifyRecordsPost: refused },
    '参数错误',
  ],
])('where the server %s, a problem stays with the reason, and the others go', async (_, ofOne, why) => {
  const answers: Record<string, unknown> = ofOne;
  const other = { ...problem, id: 'o', regionId: `${STAGE}00003`, rectifyStatus: 4 };
  const sent: string[] = [];
  const batchs = {
    // The eighth argument is the region. Only the building of `p` gets the answer under test, or
    // an empty list, which leads on to `batchResultsGet`; elsewhere `o` is found as usual.
    batchResults: (...asked: unknown[]) => (asked[7] === BUILDING ? (answers.batchResults ?? of([])) : of([other])),
    batchResultsGet: () => answers.batchResultsGet,
    // A body that contains `p` is refused as a whole, so `o` can only arrive in a body without it.
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) =>
      body.some(({ id }) => id === problem.id) ? refused : of(sent.push(...body.map(({ id }) => id)) > 0),
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', STAGE);
  const records = [{ action: RectifyAction.Submit, groupId: '', remark: '', values: '' }];
  // The package may have lost the problem.
  await firstValueFrom(
    local.localRecord.set([problem, other].map((one) => ({ ...one, problemName: '裂缝', records }))),
  );
  await firstValueFrom(local.localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));

  // The upload must end through `done`: one refused problem does not fail it, but stays in
  // `localRecord` with its reason.
  await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  await local.clearBatchs('sent');
  expect(sent).toEqual(['o']);
  expect(await firstValueFrom(local.localRecord.findAll())).toMatchObject([{ id: 'p' }]);
  expect(await local.whyRefused()).toBe(`“裂缝”：${why}`);
});

it('brings the problems of the stage itself once, beside those of its buildings', async () => {
  const stageId = `${STAGE.slice(0, -1)}3`;
  const building = `${stageId}00001`;
  // One problem on the stage itself and one in a building, both without a list of steps, which has
  // to be stored as an empty one.
  const raised = [stageId, `${building}00001`].map((regionId) => ({ id: regionId, regionId, rectifyRecords: null }));
  const api = {
    regions: { query: () => of([{ id: building }]) },
    batchs: {
      // Like the server, answers for a region with all that lies below it: the stage's id brings
      // both problems, the building's only its own.
      batchResults: (...asked: unknown[]) => of(raised.filter(({ regionId }) => regionId.startsWith(`${asked[7]}`))),
    },
  };
  const local = new LocalProblemOffline(api as unknown as Api, 'STUVK', stageId);
  await firstValueFrom(local.regions.set([{ id: building } as never]));
  const queue = new TaskQueue();
  queue.append([local.remoteResults.download()]);
  await lastValueFrom(queue.create());

  const idsOf = async (partId?: string) =>
    (await firstValueFrom(local.problems(partId))).map(({ id, rectifyRecords }) => [id, rectifyRecords]);
  // The stage's part leaves out the building's problem, or that one would appear twice in the full
  // list below.
  expect(await idsOf(stageId)).toEqual([[stageId, []]]);
  expect(await idsOf()).toEqual([
    [`${building}00001`, []],
    [stageId, []],
  ]);
});

it('keeps the photos of an unanswered problem with it, also when another step comes between', async () => {
  // The API is an empty object, so all of this has to work from what is on the phone.
  const local = new LocalProblemOffline({} as Api, 'STUVK', `${STAGE.slice(0, -1)}2`);
  const building = `${local.regionId}00001`;
  // Stores the problem anew with the given steps, as a later download would.
  const download = (...rectifyRecords: object[]) =>
    firstValueFrom(
      local.remoteResults.set([{ ...problem, regionId: `${building}00001`, rectifyRecords } as never], building),
    );
  const answerGroup = async () => replyGroup((await firstValueFrom(local.problems(building)))[0]);
  const waits = async () => [
    await firstValueFrom(local.hasOffline()),
    await firstValueFrom(local.hasOfflineAndStash()),
  ];
  await firstValueFrom(local.regions.set([{ id: building } as never]));
  await download({});
  const group = await answerGroup();
  // Without a `url` the photo is one that the server does not have yet.
  await firstValueFrom(local.files.append([{ id: 'f', uniqueId: 'f', name: 'f.jpg', group }]));

  await download({}, {});
  // Another step leaves the group as it was. The photo has no answer to go with, so it counts only
  // in the wider check, `hasOfflineAndStash`.
  expect([await answerGroup(), await waits()]).toEqual([group, [false, true]]);

  // The user has answered on another phone, which used the same group.
  await download({}, { groupId: group });
  // A step on the server has used the group, so the next answer gets a new one, and the photo now
  // belongs to a given answer and has to go up.
  expect([await answerGroup(), await waits()]).toEqual([expect.not.stringMatching(group), [true, true]]);

  // Somebody else has closed the problem: the photos would go up for nobody, and there is nothing left to do for them.
  await firstValueFrom(local.remoteResults.set([], building));
  expect(await waits()).toEqual([false, false]);
  await local.clearBatchs('sent');
  // Although nothing waits any more, clearing what was sent leaves the photo's record in place.
  expect(await firstValueFrom(local.files.findAll())).toHaveLength(1);
});
