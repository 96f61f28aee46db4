/*
 * Checks how results are written into a line as verdicts, photos and handlings follow one another,
 * and how another party's findings are taken over. `stepOf` sets the user's party, builds the
 * component without rendering it and runs `ngOnInit`. The line is changed in place, so tests read
 * results from the very object they passed in.
 */
import type { ApproachDetail, MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import type { LocalMaterial } from '../store/local-material';
import { AcceptanceResultComponent } from './acceptance-result.component';

/**
 * The keys are the parties by enterprise type, each with the names of its own fields on a line.
 * With `acceptanceRole` 2, type 2 accepts and type 1 is another party.
 */
const config = {
  1: ['superId', 'superName', 'superDate', 'superStatus', 'superRemark'],
  2: ['mainId', 'mainName', 'mainDate', 'status', 'remark'],
  acceptanceRole: 2 as number | string,
};

function stepOf(type: number, line: Partial<ApproachDetail>, setting = config) {
  // The user must be set before `ngOnInit`, which works out the role.
  Velmor.config = new AppConfig();
  Velmor.user = { enterprise: { type } } as typeof Velmor.user;
  const data = { materialAcceptance: [{ approachDetails: [line] }] } as MaterialAcceptanceRecord;
  const step = Object.assign(new AcceptanceResultComponent(), {
    data,
    local: { config: setting } as unknown as LocalMaterial,
  });
  step.ngOnInit();
  return step;
}

it('finds a handling and a sample under test again when their verdict is given again', () => {
  const line = { id: 'a' } as ApproachDetail;
  const step = stepOf(2, line);
  const [pass, fail, test] = step.firstVerdicts;
  const judge = (verdict: typeof pass) => (step.choseType(line, 1, verdict), line.status);
  expect(judge(fail)).toBe(2);
  step.setResult(line, 8);
  // Passing stores the handling 8 under the failed verdict, so failing again brings back 8 and not
  // 2.
  expect([pass, fail].map(judge)).toEqual([1, 8]);
  // Failing a line that is already failed takes the handling back to 2, and that 2 is what the
  // later failure finds.
  expect([fail, pass, fail, test].map(judge)).toEqual([2, 1, 2, 4]);
  step.handleImg(['photo'], line);
  // The photo has moved 4 to 32, and the repeated test verdict keeps it there.
  expect([test, fail, test].map(judge)).toEqual([32, 2, 32]);
});

it("begins another party's findings with the acceptor's, and brings back no note that it has deleted", () => {
  const line: Partial<ApproachDetail> = { status: 16, remark: '换货' };
  const step = stepOf(1, line);
  expect(line).toMatchObject({ superStatus: 16, superRemark: '换货' });
  line.superRemark = '';
  // `superStatus` is set by now, so the second start skips the line; otherwise the emptied note
  // would be filled from `remark` again.
  step.ngOnInit();
  expect(line.superRemark).toBe('');
});

it.each<[string, number, Partial<ApproachDetail>, number]>([
  ['its failed line', 2, { state: 2, status: 2, isHandleStatus: 2 }, 2],
  ["another party's passed line", 1, { state: 1, status: 1 }, 1],
])('gives %s back what the record says when a slip is tapped again', (_, type, line, recorded) => {
  const step = stepOf(type, line);
  const judge = (handling: number) => (
    step.handle(line as ApproachDetail, handling, false),
    step.resultOf(line as ApproachDetail)
  );
  // The second 8 undoes the first. The last 8 follows 16, so it counts as a new choice.
  expect([8, 8, 16, 8].map(judge)).toEqual([8, recorded, 16, 8]);
});

it('shows what another party has found where any accepts, and leaves it theirs', () => {
  const line: Partial<ApproachDetail> = { superStatus: 8, partyStatus: 1 };
  const step = stepOf(2, line, { ...config, acceptanceRole: 'any' });
  // The user's own `status` is empty, so the finding of the other party is shown, 8 from
  // `superStatus` rather than 1 from `partyStatus`, and nothing is written to `status`.
  expect([step.acceptorsResult(line as ApproachDetail), line.status]).toEqual(['退场', undefined]);
});
