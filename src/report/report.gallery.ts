import centre from './centre/centre.gallery';
import lists from './lists/lists.gallery';

export default [
  // One line for each folder.
  ...centre,
  ...lists,
];
