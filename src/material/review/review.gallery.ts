/*
 * Registers the review pages for the gallery: the list as one user sees it, and the detail page
 * twice with the same batch, under the configuration in force and with any role accepting.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { materialConfig } from '../store/material-config';

/**
 * Injects on each call, so it has to run in an injection context.
 */
const steel = () => inject(Api).material.getMaterialAcceptanceBatch(Velmor.enterpriseId, 'delivery-6');

export default [
  entry({ name: 'review-list', page: () => import('./material-examine-list.component'), user: 'jianli' }),
  entry({
    name: 'review-batch',
    page: () => import('./material-acceptance-detail.page'),
    params: () => steel().pipe(map((item) => ({ item }))),
  }),
  entry({
    name: 'review-batch-any-role',
    page: () => import('./material-acceptance-detail.page'),
    // The role comes after the spread, so it wins, and the configuration itself is not changed.
    params: () => steel().pipe(map((item) => ({ item, config: { ...materialConfig(), acceptanceRole: 'any' } }))),
  }),
];
