import centre from './centre/centre.gallery';
import totals from './totals/totals.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...totals,
];
