import { DestroyRef, inject } from '@angular/core';
import type { EventName } from '@app/core/events';
import { Velmor } from '@app/core/velmor';
import type { Listener } from '@app/core/velmor-event';

/**
 * Hears an event of the bus until the page or component goes, or until the returned function is called. Other listeners
 * of the event stay as they are. Outside a constructor it needs the `DestroyRef`.
 */
export function listen<Name extends EventName>(
  name: Name,
  hear: Listener<Name>,
  page: Pick<DestroyRef, 'onDestroy'> = inject(DestroyRef),
): () => void {
  const stop = Velmor.events.on(name, hear, {})!;
  page.onDestroy(stop);
  return stop;
}
