import { Velmor } from '../velmor';

/**
 * Keeps what only spares the user something next time: a full phone has no room for it, and nothing else may fail. A key
 * that names him goes when he signs out: `isOfUser` knows it.
 */
export function remember(key: string, text: string): void {
  try {
    Velmor.Storage?.setItem(key, text);
  } catch (failure) {
    Velmor.error()(failure);
  }
}
