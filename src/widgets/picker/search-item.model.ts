import type { SelectableItem } from './selectable-item.model';

/** A problem item, taken out of the tree of its libraries. */
export interface SearchItem extends SelectableItem {
  /** The item's own name; `name` begins with the library's. */
  orginal: string;
  libName: string;
  libId: string | number;
  categoryId?: string | number;
  categoryName?: string;
}
