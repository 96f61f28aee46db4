/*
 * Registers the sample page for one type of batch, unless that type already has a page.
 */
import { BatchType } from '@app/api/v2/batch.model';
import { entryPages } from '@app/widgets/offline/entry-pages';

entryPages[BatchType.SafetyAcceptance] ??= () => import('./sample-entry.page');
