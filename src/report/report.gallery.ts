import centre from './centre/centre.gallery';

export default [
  // One line for each folder.
  ...centre,
];
