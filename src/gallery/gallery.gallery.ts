/*
 * Lists the gallery's own pages as entries whose pages load on demand. Only the form needs
 * parameters, and it takes them from the sample site.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from './gallery-entry';
import { LocalReplyPackages } from './model/local-replies';

export default [
  entry({ name: 'model', page: () => import('./model/model.page') }),
  entry({
    name: 'model-form',
    page: () => import('./model/model-form.page'),
    // Must run in an injection context, because it calls inject. The form reads the id of its
    // message at once, so the site has to return at least one.
    params: () => {
      const api = inject(Api);
      const local = new LocalReplyPackages(api, Velmor.enterpriseId).getItem('model');
      return api.push.getMessages().pipe(map(({ items }) => ({ message: items[0], local })));
    },
  }),
  entry({ name: 'navigation', page: () => import('./navigation.page') }),
  entry({ name: 'table-writer', page: () => import('./table-writer.page') }),
];
