/*
 * Finds the page that shows an approval item, by the item's type, and imports it when it is
 * opened. A type without an entry gives undefined, and the caller decides what happens then.
 */
import { EnforcementDocType as Type, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { PageSource } from '@app/core/navigator';
import { settings } from '@app/settings';

type ItemPage = PageSource<{ item?: ApprovalItem; filter?: number; engSource: unknown }>;

const document = () => import('../documents/law-enforcement-doc.page');
const notice = () => import('../documents/notification.page');

const pages: Record<number, ItemPage | undefined> = {
  [Type.Rectification]: document,
  [Type.StopWork]: document,
  [Type.PenaltyPoints]: document,
  [Type.InspectionOpinion]: () => import('../documents/inspect-pages.component'),
  [Type.Resumption]: () => import('../documents/review-notice-detail.page'),
  [Type.DeliveryConfirmation]: () => import('../delivery/delivery-confirm.page'),
  [Type.SupervisionResumed]: notice,
  [Type.SuspensionProposed]: notice,
  [Type.SupervisionSuspended]: notice,
  [Type.SupervisionEnded]: notice,
  [Type.Information]: () => import('../documents/inform-doc-detail.page'),
};

/** The page of an item. That of a hoisting-machinery matter belongs to another business, and takes other parameters. */
export function approvalPage({ type, engineeringId }: ApprovalItem): ItemPage | undefined {
  // With the development settings, a resumption whose `engineeringId` starts with "DAKUM01001"
  // opens the order page, and one with "QORVE01001" the review notice of the table. So the order
  // of `settings.stations` counts, and the list needs a first entry.
  const isOrder = type === Type.Resumption && engineeringId.startsWith(settings.stations[0].enterprise);
  return isOrder ? () => import('../documents/resumption-order.page') : pages[type];
}
