import { Component } from '@angular/core';
import { DETAIL_PARTS, ProblemDetail } from './problem-detail';

/** A problem from the list of a batch. */
@Component({ selector: 'batch-result-rectify-detail', imports: [DETAIL_PARTS], templateUrl: './problem-detail.html' })
export default class BatchResultRectifyDetailPage extends ProblemDetail {}
