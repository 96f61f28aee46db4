import { Velmor } from '@app/core/velmor';

/** Failure callback of what a page loads: tells the user. */
export const loadFailed = () =>
  Velmor.error((failure) =>
    Velmor.events.emit('message:toast', { message: failure?.message ?? failure?.msg ?? '加载失败' }),
  );
