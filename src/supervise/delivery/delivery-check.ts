import { inject } from '@angular/core';
import { catchError, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { ApprovalTab } from '@app/api/v2/messages/approval.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { confirmationState, queryConfirmations } from './confirmations';
import type DeliveryConfirmPage from './delivery-confirm.page';

interface Check {
  unitType: number;
  sourceId: string;
  /** Said when the unit has filed none. */
  missing: string;
  /** For the form to which that leads. */
  form: Partial<DeliveryConfirmPage>;
  /** The page closes when the confirmation is still under review. */
  leavesUnderReview?: boolean;
}

const UNDER_REVIEW = '本单位上传执法文书电子送达确定书正在审核,审核通过后方可签收';

/**
 * A field of a page. It yields whether signing is blocked for want of an approved delivery confirmation, and tells the
 * user why. A query that fails blocks nothing.
 */
export function deliveryCheck(): (check: Check) => Observable<boolean> {
  const api = inject(Api);
  const dialogs = inject(Dialogs);
  const nav = inject(Navigator);

  return ({ unitType, sourceId, missing, form, leavesUnderReview }) =>
    queryConfirmations(api, unitType, sourceId).pipe(
      map((ifitem) => {
        const state = confirmationState(ifitem);
        if (state === 'underReview') dialogs.alert(UNDER_REVIEW).subscribe(() => leavesUnderReview && nav.close());
        if (state === 'missing')
          dialogs
            .yesOrNo(missing, '前往')
            .subscribe((goes) =>
              goes
                ? nav.push(() => import('./delivery-confirm.page'), { ...form, ifitem, filter: ApprovalTab.Draft })
                : nav.close(),
            );
        return state !== 'holds';
      }),
      catchError(() => of(false)),
    );
}
