/*
 * Drives the component against stubbed servers through the two ways in which the flow step can
 * fail: a refusal, and an answer that got lost. The component is constructed without its template
 * and `ngOnInit` does not run, so the tests assign the opinion and the parameters themselves.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor, type ContextUser } from '@app/core/velmor';
import WriteRemarkComponent from './write-remark.component';

// Status 1 sends the short body just as it was given, status 2 the whole model with the opinion
// written in.
it.each([
  [1, 'WaitIAudit/SaveItemApproval', { short: true }],
  [2, 'WaitIAudit/postFlowApproval', { itemApproval: { BidStatus: 2, remark: '同意' } }],
])(
  'answers only when the flow has the step too, and files the application once (%i)',
  async (BidStatus, path, body) => {
    const postMachineItemApprove = vi.fn(() => of(true));
    // The flow refuses the first call and accepts those after it.
    const post = vi.fn(() => of(true)).mockReturnValueOnce(of(false));
    const [close, toast] = [vi.fn(), vi.fn()];
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    Velmor.user = { enterprise: { partyId: 'STUVK' } } as ContextUser;
    TestBed.configureTestingModule({
      providers: [
        { provide: Api, useValue: { dangerous: { postMachineItemApprove } } },
        { provide: DocumentServers, useValue: { at: () => ({ post }) } },
        { provide: Dialogs, useValue: { toast, showLoading: () => () => undefined } },
        { provide: Navigator, useValue: { close } },
      ],
    });
    const modal = TestBed.runInInjectionContext(() => new WriteRemarkComponent());
    Object.assign(modal, { remark: '同意', dangerousdata: {}, model: { itemApproval: { BidStatus } } });
    modal.minmodel = { short: true };

    // The second press comes while the first is still being sent and must do nothing. If it posted
    // as well, it would get the accepting answer and close the page, which the check of `close`
    // would catch.
    modal.sure();
    modal.sure();
    await expect.poll(() => toast).toHaveBeenCalledWith('提交失败');
    expect(close).not.toHaveBeenCalled();

    modal.sure();
    await expect.poll(() => close).toHaveBeenCalledWith('同意');
    // Three presses, one filing: the last one went straight on to the flow.
    expect(postMachineItemApprove.mock.calls).toEqual([['STUVK', { remark: '同意' }]]);
    expect(post).toHaveBeenLastCalledWith(path, body);
  },
);

it('hands an opinion in once when only the answer was lost', async () => {
  const post = vi.fn(() => throwError(() => ({ status: 504 })));
  // The first entry agrees with the step below in action, handler and opinion, so the server did
  // take it although the answer was a 504. The second is someone else's earlier step.
  const log = [
    { action: 1, handlerName: '陈志强', remark: '同意', creationTime: '2026-05-21T08:00:00' },
    { action: 4, handlerName: '李明', remark: '退回', creationTime: '2026-05-20T08:00:00' },
  ];
  const [close, toast] = [vi.fn(), vi.fn()];
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { dangerous: { postMachineItemApprove: () => of(true) } } },
      { provide: DocumentServers, useValue: { at: () => ({ post, get: () => of(log) }) } },
      { provide: Dialogs, useValue: { toast, showLoading: () => () => undefined } },
      { provide: Navigator, useValue: { close } },
    ],
  });
  const modal = TestBed.runInInjectionContext(() => new WriteRemarkComponent());
  const itemApproval = { BidStatus: 2, action: 1, handlerName: '陈志强' };
  Object.assign(modal, { remark: '同意', dangerousdata: {}, model: { itemApproval } });

  modal.sure();
  await expect.poll(() => toast).toHaveBeenCalled();
  // Finds the step in the log and closes the page without a second post.
  modal.sure();
  await expect.poll(() => close).toHaveBeenCalledWith('同意');
  expect(post).toHaveBeenCalledTimes(1);
});
