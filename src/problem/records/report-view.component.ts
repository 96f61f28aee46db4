import { Component } from '@angular/core';
import { DETAIL_PARTS, ProblemDetail } from './problem-detail';

/** A problem that was tapped on a report's drawing. */
@Component({ selector: 'report-view-component', imports: [DETAIL_PARTS], templateUrl: './problem-detail.html' })
export default class ReportViewComponent extends ProblemDetail {
  override viewLog(): void {
    this.nav.push(() => import('./problem-records.component'), { id: this.data.id });
  }
}
