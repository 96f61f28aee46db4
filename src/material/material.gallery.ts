/*
 * Joins the galleries of entry, review, report and witness into one list.
 */
import { entryEntries } from './packages/entry.gallery';
import report from './report/report.gallery';
import review from './review/review.gallery';
import witness from './witness/witness.gallery';

export default [...entryEntries, ...review, ...report, ...witness];
