import { of, type Observable } from 'rxjs';

/** A node of a tree that the user picks from: a record of the page that asks. */
export interface TreeItem {
  id?: string | number;
  name?: string;
  children?: TreeItem[];
}

/** The name of an item with up to two tags. */
export interface ItemLabel {
  name?: string;
  color?: string;
  tag?: string;
  tagFn?: () => string;
  /** The second tag. */
  tag2?: string;
  tagFn2?: () => string;
}

/** How a tree offers its items. What is left out takes the default: each item visible, one pick a column, … */
export interface SelectCtrl<Item = any> {
  isVisible?(item: Item): boolean;
  /** Whether an item of the column is the one that was chosen. Equal ids when left out. */
  isEqual?(item: Item, chosen: Item): boolean;
  name?(item: Item): string | ItemLabel;
  isDisabled?(item: Item, isChosen: boolean): boolean;
  /** Shows a check mark. Items without one can be chosen too. */
  canSelect?(item: Item): boolean;
  /** The item's own `children` when left out. */
  getChildren?(item: Item): Observable<Item[] | null>;
  isMultiple?(column: Item[]): boolean;
}

/** What is chosen: for each open column, from the first on, the items chosen in it. */
export type TreeSelection<Item = any> = Item[][];

export const isVisible = (ctrl: SelectCtrl, item: TreeItem) => ctrl.isVisible?.(item) ?? true;

export function isEqual(ctrl: SelectCtrl, item: TreeItem, chosen: TreeItem): boolean {
  return ctrl.isEqual ? ctrl.isEqual(item, chosen) : item === chosen || (item.id != null && item.id == chosen.id);
}

export function labelOf(ctrl: SelectCtrl, item: TreeItem): ItemLabel {
  const label = ctrl.name ? ctrl.name(item) : item.name;
  return typeof label === 'object' ? label : { name: label };
}

export function childrenOf(ctrl: SelectCtrl, item: TreeItem): Observable<TreeItem[] | null> {
  return ctrl.getChildren?.(item) ?? of((item.children ?? []).filter((child) => isVisible(ctrl, child)));
}
