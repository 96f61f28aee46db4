/*
 * Joins the gallery entries of the report folders into one flat array, in the order of the
 * spreads; another folder shows up only once its default export is imported and spread here too.
 */
import centre from './centre/centre.gallery';
import totals from './totals/totals.gallery';
import lists from './lists/lists.gallery';
import pointRecords from './point-records/point-records.gallery';
import resultCheck from './result-check/result-check.gallery';
import safetyAcceptance from './safety-acceptance/safety-acceptance.gallery';
import specialInspection from './special-inspection/special-inspection.gallery';
import dashboard from './dashboard/dashboard.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...totals,
  ...lists,
  ...pointRecords,
  ...resultCheck,
  ...safetyAcceptance,
  ...specialInspection,
  ...dashboard,
];
