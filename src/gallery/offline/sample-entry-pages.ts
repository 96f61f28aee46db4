import { BatchType } from '@app/api/v2/batch.model';
import { entryPages } from '@app/widgets/offline/entry-pages';

const { DailyInspection, SafetyInspection, SafetyAcceptance } = BatchType;

const types: number[] = [DailyInspection, SafetyInspection, SafetyAcceptance];

for (const type of types) entryPages[type] ??= () => import('./sample-entry.page');
