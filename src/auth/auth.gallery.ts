/*
 * Lists the login and password pages for the gallery, each loaded on demand, with params named
 * after fields of the page they open.
 */
import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'login', page: () => import('./login.page') }),
  entry({ name: 'retrieve-password', page: () => import('./retrieve-password.page') }),
  entry({
    name: 'set-new-password',
    page: () => import('./set-new-password.page'),
    params: { phonenumber: '13800001001', codes: '001001' },
  }),
  entry({ name: 'change-password', page: () => import('./change-password.page'), params: { showClose: true } }),
];
