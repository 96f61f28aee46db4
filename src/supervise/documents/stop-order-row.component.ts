/*
 * Draws a row with the code of a stop order and, on a tap, fetches the entries behind it. The
 * answer is split by type into problems and the files of replies, which are passed together to the
 * next page. If both are empty, a toast appears and the reader stays where they are. The parent
 * chooses the server, and the next page gets its address and index.
 */
import { Component, Input, inject } from '@angular/core';
import { of } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { StopOrderEntryType, type StopOrderEntry } from '@app/api/v2/safety/station-notice.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { sender } from '@app/widgets/sender';

const ANSWERED = 10;

/** Leads to the problems and replies of the stop-work orders that a resumption notice lifts. */
@Component({
  selector: 'stop-order-row',
  template: `
    <button class="row arrow" (click)="seeproblem()">
      <span class="text">
        停工问题及整改回复
        <small>{{ code }}</small>
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class StopOrderRow {
  @Input({ required: true }) server!: DocumentServer;
  @Input({ required: true }) planDocumentId?: string | string[];
  @Input({ required: true }) code?: string | null;

  private readonly nav = inject(Navigator);
  private readonly asking = sender();

  seeproblem(): void {
    const { server } = this;
    // An array of ids becomes one string joined by commas: ['a', 'b'] gives 'a,b'. A missing value
    // or an empty array gives nothing to ask for, so `ask` answers with an empty list without a
    // request and the tap ends in the toast.
    const query = { Id: this.planDocumentId?.toString(), status: ANSWERED };
    const ask = () => (query.Id ? server.get<StopOrderEntry[]>('DailySupervise/QueryDocumentProblem', query) : of([]));
    this.asking.run(ask, { failed: '加载失败' }).subscribe((entries) => {
      // The list may be null, which counts as empty.
      const ofType = (type: number) => (entries ?? []).filter((entry) => entry.type === type);
      const problems = ofType(StopOrderEntryType.Problem);
      const onlineFile = ofType(StopOrderEntryType.Reply).flatMap(filesOf);
      if (!problems.length && !onlineFile.length) return toast('暂无数据');
      const { address: redirectUrl, index } = server;
      this.nav.push(() => import('../log/see-problem.component'), { problems, onlineFile, redirectUrl, index });
    });
  }
}

/**
 * A reply gives none, one or two files, depending on which of its groups are set, and `flatMap`
 * joins them into one list. Being a constant below the class does no harm, as it is read on a tap,
 * long after the module has run.
 */
const filesOf = ({ groupID, rectifyImageGroupId }: StopOrderEntry) => [
  ...(groupID ? [{ type: '整改回复单', group: groupID }] : []),
  ...(rectifyImageGroupId ? [{ type: '整改情况影像资料', group: rectifyImageGroupId }] : []),
];
