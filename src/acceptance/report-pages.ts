import type { Navigator, PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';

/** The pages of the report centre to which the records and charts lead. */
export const reportPages: {
  /** `ReportResultCheckComponent`: the measured points of a target on their drawing. */
  resultCheck?: PageSource<any>;
  /** `CheckSummaryReportPage` */
  checkSummary?: PageSource<any>;
  /** `MeasureReportDetailPage` */
  measureDetail?: PageSource<any>;
  /** `ReportItemDetailPage` (`detail-page`) */
  itemDetail?: PageSource<any>;
} = {};

/** Opens a page over this one, or says that this version doesn't have it. */
export function openReportPage(nav: Navigator, name: keyof typeof reportPages, params: object): void {
  const page = reportPages[name];
  if (page) nav.push(page, params);
  else toast('此版本暂不提供该报表');
}
