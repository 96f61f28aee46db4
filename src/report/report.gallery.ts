import centre from './centre/centre.gallery';
import totals from './totals/totals.gallery';
import dashboard from './dashboard/dashboard.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...totals,
  ...dashboard,
];
