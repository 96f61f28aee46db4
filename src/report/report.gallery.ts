import centre from './centre/centre.gallery';
import dashboard from './dashboard/dashboard.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...dashboard,
];
