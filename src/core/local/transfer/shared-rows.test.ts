/*
 * Takes a record through `begin`, `meet` and a failing `send`, then changes it on either side and
 * checks what is asked and what `joined` yields. A lost answer leaves the sent state noted as one
 * the server may have; a refusal drops it again, so the same edit can end differently.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { VelmorEvent } from '../../velmor-event';
import { forgetAgreements, SharedRows } from './shared-rows';
import type { UploadQuestion } from './upload-question';

interface Plan {
  id: string;
  plan: string;
  depth: string;
}

const begun: Plan = { id: 'pit', plan: '浇筑', depth: '5' };
const sent: Plan = { id: 'pit', plan: '拆模', depth: '6' };
const lost = { status: 0 };
const refused = { status: 400 };

/**
 * A fresh table name for each test, so that no rows noted by an earlier one are joined.
 */
let count = 0;

beforeEach(() => {
  new VelmorEvent();
  forgetAgreements();
});

// After the failure come the server's row, the user's change, what `joined` makes different from
// the user's record, and the disputes. In the last case 浇筑 equals the begun row and no sent state
// is left, so the colleague's 养护 goes up; after a lost answer the same 浇筑 counts as a change and
// is disputed.
it.each<[string, object, Partial<Plan>, Partial<Plan>, Partial<Plan>, string[]]>([
  ['arrived, and nothing has changed since', lost, sent, {}, {}, []],
  ['never arrived', lost, begun, {}, {}, []],
  ['never arrived, and the user has changed one thing back', lost, begun, { plan: '浇筑' }, {}, []],
  ['arrived, and the user has changed one thing back', lost, sent, { plan: '浇筑' }, {}, []],
  [
    'arrived, and a colleague has changed what the user has not changed back',
    lost,
    { ...sent, depth: '7' },
    { plan: '浇筑' },
    {},
    ['depth：他人为“7”，您为“6”'],
  ],
  [
    'arrived, and a colleague has changed what the user has changed back',
    lost,
    { ...sent, plan: '养护' },
    { plan: '浇筑' },
    {},
    ['plan：他人为“养护”，您为“浇筑”'],
  ],
  [
    'was refused, and a colleague has sent the same',
    refused,
    { ...begun, plan: '拆模' },
    { plan: '养护' },
    {},
    ['plan：他人为“拆模”，您为“养护”'],
  ],
  [
    'was refused, and a colleague has changed what the user has changed back',
    refused,
    { ...begun, plan: '养护' },
    { plan: '浇筑' },
    { plan: '养护' },
    [],
  ],
])('what the user makes of a record that %s goes up', async (_, failure, theirs, change, joined, disputes) => {
  const shared = new SharedRows<Plan>(`shared${count++}`, { about: ({ field }) => field });
  await firstValueFrom(shared.begin(begun, of(undefined)));
  await shared.meet([sent], [begun]);
  await expect(firstValueFrom(shared.send([sent], () => throwError(() => failure)))).rejects.toBe(failure);

  const mine = { ...sent, ...change };
  const meet = () => shared.meet([mine], [{ ...begun, ...theirs }]);
  const question = await meet().then(
    () => undefined,
    (asked: UploadQuestion) => asked,
  );
  expect(question?.text.split('。')[0].split('；') ?? []).toEqual(disputes);
  // Without this consent the second `meet` would reject with the same question.
  await question?.answers.yes();
  await meet();
  expect(shared.joined(mine)).toEqual({ ...mine, ...joined });
});

it('a record that is deleted here and begun anew undoes nothing of what had arrived', async () => {
  const shared = new SharedRows<Plan>(`shared${count++}`, { about: ({ field }) => field });
  await firstValueFrom(shared.begin(begun, of(undefined)));
  await shared.meet([sent], [begun]);
  await expect(firstValueFrom(shared.send([sent], () => throwError(() => lost)))).rejects.toBe(lost);

  await firstValueFrom(shared.begin(begun, of(undefined)));
  const anew = { ...begun, depth: '' };
  // Beginning anew has dropped the unanswered state: the plan 浇筑 equals the begun row and yields
  // to 拆模, while the emptied depth is the user's own change and stays.
  await shared.meet([anew], [{ ...sent, depth: '5' }]);
  expect(shared.joined(anew)).toEqual({ ...sent, depth: '' });
});
