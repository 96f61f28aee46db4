/*
 * Fetches one batch by its id and pushes the detail page with it. All injections happen while the
 * calling page initialises its field, so the returned function can run later, from a tap; its
 * fetches share one sender.
 */
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { sender } from '@app/widgets/sender';
import { materialConfig } from '../store/material-config';

/** A field of a page that lists batches: fetches one and shows it. */
export function batchOpener(): (id: string, examine?: boolean) => void {
  const api = inject(Api);
  const nav = inject(Navigator);
  // Once the page is destroyed, a late answer no longer pushes anything.
  const page = inject(DestroyRef);
  const fetching = sender();
  return (id, examine = false) =>
    fetching
      .run(() => api.material.getMaterialAcceptanceBatch(Velmor.enterpriseId, id), {
        busy: '加载中...',
        failed: '加载失败，请重试',
      })
      .pipe(takeUntilDestroyed(page))
      .subscribe((item) =>
        nav.push(() => import('./material-acceptance-detail.page'), { item, config: materialConfig(), examine }),
      );
}
