import { BatchType } from '@app/api/v2/batch.model';
import { entryPages } from '@app/widgets/offline/entry-pages';

const { ProcedureAcceptance, SafetyAcceptance } = BatchType;

const types: number[] = [ProcedureAcceptance, SafetyAcceptance];

for (const type of types) entryPages[type] ??= () => import('./sample-entry.page');
