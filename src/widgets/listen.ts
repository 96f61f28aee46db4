import { DestroyRef, inject } from '@angular/core';
import { Velmor } from '@app/core/velmor';

/**
 * Hears an event of the bus until the page or component goes, or until the returned function is called. Other listeners
 * of the event stay as they are. Outside a constructor it needs the `DestroyRef`.
 */
export function listen<Payload = any>(
  name: string,
  hear: (payload: Payload) => void,
  page: Pick<DestroyRef, 'onDestroy'> = inject(DestroyRef),
): () => void {
  const stop = Velmor.events.on(name, hear, {})!;
  page.onDestroy(stop);
  return stop;
}
