/*
 * Lists the report page in the gallery twice, with `type` as the one parameter that differs.
 */
import { DocumentType } from '@app/api/v2/safety/enforcement.model';
import { entry } from '@app/gallery/gallery-entry';

const page = () => import('./document-off-report.component');

export default [
  entry({ name: 'report-rectification', page, params: { type: DocumentType.Rectification } }),
  entry({ name: 'report-stop-work', page, params: { type: DocumentType.StopWork } }),
];
