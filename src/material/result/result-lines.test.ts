import type { ApproachDetail, MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import type { LocalMaterial } from '../store/local-material';
import { AcceptanceResultEditComponent } from './acceptance-result-edit.component';

const config = {
  1: ['superId', 'superName', 'superDate', 'superStatus', 'superRemark'],
  2: ['mainId', 'mainName', 'mainDate', 'status', 'remark'],
  acceptanceRole: 2,
};

function stepOf(type: number, line: Partial<ApproachDetail>) {
  Velmor.config = new AppConfig();
  Velmor.user = { enterprise: { type } } as typeof Velmor.user;
  const data = { materialAcceptance: [{ approachDetails: [line] }] } as MaterialAcceptanceRecord;
  const step = Object.assign(new AcceptanceResultEditComponent(), {
    data,
    local: { config } as unknown as LocalMaterial,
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
  expect([fail, pass, fail, test].map(judge)).toEqual([8, 1, 8, 4]);
  step.handleImg(['photo'], line);
  expect([test, fail, test].map(judge)).toEqual([32, 8, 32]);
});

it("begins another party's findings with the acceptor's, and brings back no note that it has deleted", () => {
  const line: Partial<ApproachDetail> = { status: 16, remark: '换货' };
  const step = stepOf(1, line);
  expect(line).toMatchObject({ superStatus: 16, superRemark: '换货' });
  line.superRemark = '';
  step.ngOnInit();
  expect(line.superRemark).toBe('');
});
