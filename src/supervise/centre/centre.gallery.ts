/*
 * Gives the gallery the centre's pages with sample parameters. Most entries go the way of the real
 * centre: they fetch the user's posts, ask the approvals server for the matters of those posts and
 * pick one by its `bid`. The page then gets an item, a filter and the posts, as it would from the
 * list. The parameters are made by functions that call `inject`, so they have to run in an
 * injection context.
 */
import { inject } from '@angular/core';
import { concatMap, map } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { engSourceEntry } from '@app/api/station/eng-source-entry';
import { ApprovalTab, EnforcementDocType, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import { MatterAction } from '@app/api/v2/safety/hoisting.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/**
 * Reads the enterprise and the user at the call, so a user must be signed in by the time the
 * parameters are made.
 */
const posts = () =>
  inject(Api).sourceExtension.getRegionMemberRelationship(Velmor.enterpriseId, null, null, Velmor.user!.id);

/** What the centre gives the page of a sample item. */
const listed =
  (bid: string, filter: number = ApprovalTab.Pending) =>
  () => {
    // Injected before the first request, as is the `Api` in `posts()`: inside `concatMap` the
    // injection context would be gone.
    const server = inject(DocumentServers).at(DocumentServerIndex.Approvals);
    // The server gets the posts as `engSourceEntry` makes them, the page gets them as they came.
    // `filter` is not sent; it just goes on to the page. The `bid` must be in the answer, since
    // `find` gives undefined otherwise and the `!` hides that from the type check.
    return posts().pipe(
      concatMap((engSource) =>
        server
          .post<ApprovalItem[]>('WaitIAudit/queryItemApprovals', { engSource: engSource.map(engSourceEntry) })
          .pipe(map((items) => ({ item: items.find((item) => item.bid === bid)!, filter, engSource }))),
      ),
    );
  };

const document = () => import('../documents/law-enforcement-doc.page');
const notice = () => import('../documents/notification.page');
const confirmation = () => import('../delivery/delivery-confirm.page');

export default [
  entry({ name: 'centre', page: () => import('./enforcement-doc-center.page') }),
  entry({
    name: 'centre-type-choice',
    page: () => import('./document-type-choice.page'),
    // With `see` set, the page loads the hoisting matters whatever posts the sample user has.
    params: () => posts().pipe(map((engSource) => ({ see: true, engSource }))),
  }),
  entry({ name: 'centre-document', page: document, params: listed('DAKUM01001-1') }),
  entry({ name: 'centre-document-signed', page: document, params: listed('DAKUM01001-3', ApprovalTab.Handled) }),
  entry({ name: 'centre-penalty-points', page: document, params: listed('DAKUM01001-points') }),
  entry({
    name: 'centre-opinion',
    page: () => import('../documents/inspect-pages.component'),
    params: listed('DAKUM01001-opinion'),
  }),
  entry({
    name: 'centre-resumption-order',
    page: () => import('../documents/resumption-order.page'),
    params: listed('DAKUM01001-5-resumption'),
  }),
  entry({
    name: 'centre-review-notice',
    page: () => import('../documents/review-notice-detail.page'),
    params: listed('QORVE01001-5-resumption'),
  }),
  entry({ name: 'centre-notice', page: notice, params: listed('QORVE01001-notice2') }),
  entry({
    name: 'centre-information',
    page: () => import('../documents/inform-doc-detail.page'),
    params: listed('DAKUM01001-information'),
  }),
  entry({
    name: 'centre-confirmation-new',
    page: confirmation,
    // A new confirmation has no item yet, so `type: 'add'` goes in its place, as the type choice
    // passes it.
    params: () => posts().pipe(map((engSource) => ({ type: 'add', engSource }))),
  }),
  entry({
    name: 'centre-confirmation-draft',
    page: confirmation,
    params: listed('QORVE01001-confirmation2', ApprovalTab.Draft),
  }),
  entry({
    name: 'centre-confirmation-review',
    page: confirmation,
    params: listed('DAKUM01001-confirmation32768'),
    user: 'jianli',
  }),
  entry({
    name: 'centre-write-remark',
    page: () => import('./write-remark.component'),
    params: () =>
      inject(Api)
        .dangerous.getMachineItemApprove(Velmor.enterpriseId, 'QORVE01001-hoisting')
        .pipe(
          map((dangerousdata) => {
            const itemApproval = {
              bid: dangerousdata.id,
              type: EnforcementDocType.Hoisting,
              action: MatterAction.Pass,
            };
            // `model` and `minmodel` share one `itemApproval`, so the opinion written into it is
            // in both. It has no `BidStatus`, which makes the page send `model`.
            return { title: '意见', dangerousdata, model: { itemApproval }, minmodel: itemApproval };
          }),
        ),
  }),
];
