import { Directive } from '@angular/core';
import { Subject, take, type Observable } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';

export interface TreePopupResult<Item = any> {
  /** The open columns. */
  lists: Item[][];
  nodes: Item[];
  selected: TreeSelection<Item>;
  /** The user wants to type something that is not in the tree. */
  customer?: true;
}

/**
 * What the tree popups have in common. A page keeps one in its template, beside `ion-content`, and calls `open`. The
 * user works on copies, so `ctrl` has to compare by id, as it does when it has no `isEqual`.
 */
@Directive()
export abstract class TreePopup {
  display = false;
  header = '';
  nodes: TreeItem[] = [];
  lists: TreeItem[][] = [];
  selected: TreeSelection = [];
  ctrl: SelectCtrl = {};

  protected subject?: Subject<TreePopupResult>;

  /**
   * Without `lists` the caller's own records are offered in the first column, with an empty one the columns follow
   * `selected`. Without a `header` the last one stays.
   */
  open(
    nodes: TreeItem[],
    lists: TreeItem[][] | undefined,
    selected: TreeSelection,
    header?: string,
    ctrl: SelectCtrl = {},
  ): Observable<TreePopupResult> {
    this.subject?.complete();
    this.subject = new Subject();
    this.nodes = Velmor.copy(nodes, true);
    this.selected = Velmor.copy(selected, true);
    this.lists = lists?.length ? Velmor.copy(lists, true) : lists ? this.columnsAlong(this.selected) : [nodes];
    this.header = header ?? this.header;
    this.ctrl = ctrl;
    this.display = true;
    return this.subject.pipe(take(1));
  }

  submit(): void {
    this.answer({ lists: this.lists, nodes: this.nodes, selected: this.selected });
  }

  cancel(): void {
    this.subject?.complete();
    this.display = false;
  }

  protected answer(result: TreePopupResult): void {
    this.subject?.next(result);
    this.cancel();
  }

  /** Whether the children of a chosen item are worth a column. */
  protected opens(children: TreeItem[] | undefined): boolean {
    return !!children?.length;
  }

  private columnsAlong(selected: TreeSelection): TreeItem[][] {
    const columns = [this.nodes];
    for (const [position, [chosen]] of selected.entries()) {
      const item = columns[position].find(({ id }) => id == chosen?.id);
      if (!item || !this.opens(item.children)) break;
      columns.push(item.children!);
    }
    return columns;
  }
}
