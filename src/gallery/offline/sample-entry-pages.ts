import { BatchType } from '@app/api/v2/batch.model';
import { entryPages } from '@app/widgets/offline/entry-pages';

const { Measurement, ProcedureAcceptance, DailyInspection, SafetyInspection, SafetyAcceptance } = BatchType;

for (const type of [Measurement, ProcedureAcceptance, DailyInspection, SafetyInspection, SafetyAcceptance])
  entryPages[type] ??= () => import('./sample-entry.page');
