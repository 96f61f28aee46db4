import { Velmor } from './velmor';

/** Shows a short notice, from anywhere. */
export function toast(message: string): void {
  Velmor.events.emit('message:toast', { message });
}
