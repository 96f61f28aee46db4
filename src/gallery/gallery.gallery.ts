import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { entry } from './gallery-entry';

export default [
  entry({ name: 'model', page: () => import('./model/model.page') }),
  entry({
    name: 'model-form',
    page: () => import('./model/model-form.page'),
    params: () =>
      inject(Api)
        .push.getMessages()
        .pipe(map(({ items }) => ({ message: items[0] }))),
  }),
  entry({ name: 'navigation', page: () => import('./navigation.page') }),
  entry({ name: 'table-writer', page: () => import('./table-writer.page') }),
];
