import centre from './centre/centre.gallery';
import lists from './lists/lists.gallery';
import dashboard from './dashboard/dashboard.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...lists,
  ...dashboard,
];
