import { Component } from '@angular/core';
import { DETAIL_PARTS, ProblemDetail } from './problem-detail';

/** A problem of a self-inspection that is being signed. */
@Component({ selector: 'problem-record-view', imports: [DETAIL_PARTS], templateUrl: './problem-detail.html' })
export default class ProblemRecordViewPage extends ProblemDetail {
  protected override readonly leadsToReport = false;
}
