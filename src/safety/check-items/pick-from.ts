/*
 * Opens the picker page on cleaned copies of the items, so ticks made there do not reach the
 * caller's own objects.
 */
import type { Observable } from 'rxjs';
import type { Navigator } from '@app/core/navigator';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';

/** Offers copies, each id once, and yields those that the user confirmed. */
export function pickFrom<Item extends SelectableItem>(
  nav: Navigator,
  title: string,
  items: Item[],
  selectIds?: string,
  muti = false,
): Observable<Item[]> {
  const known = new Set<Item['id']>();
  // `add` returns the set, which is truthy, so one test both lets an id through and remembers it:
  // ids 1, 2, 1 leave the first 1 and the 2.
  const data = items.filter(({ id }) => !known.has(id) && known.add(id)).map((item) => ({ ...item, checked: false }));
  return openPicker(nav, 'SimpleSelectPage', { title, data, selectIds, muti });
}
