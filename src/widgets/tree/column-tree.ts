import { Directive, ElementRef, Injector, Input, afterNextRender, inject } from '@angular/core';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { childrenOf, type SelectCtrl, type TreeItem } from './select-ctrl';

/** The columns of a tree: an item that is tapped opens its children as the next one. */
@Directive({ host: { class: 'columns' } })
export abstract class ColumnTree<Item extends TreeItem = TreeItem> {
  @Input({ required: true }) ctrl!: SelectCtrl;
  /** The open columns. */
  @Input() lists: Item[][] = [];

  /** Children that arrive after a newer tap are dropped. */
  protected taps = 0;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  isMultiple(column: Item[]): boolean {
    return this.ctrl.isMultiple?.(column) ?? false;
  }

  protected openBranch(position: number, item: Item): void {
    const tap = ++this.taps;
    this.lists.length = position + 1;
    childrenOf(this.ctrl, item).subscribe({
      next: (children) => {
        if (tap === this.taps && children?.length) this.openColumn(children as Item[]);
      },
      error: Velmor.error(() => toast('加载失败')),
    });
  }

  protected openColumn(column: Item[]): void {
    this.lists.push(column);
    afterNextRender(() => (this.host.scrollLeft = this.host.scrollWidth), { injector: this.injector });
  }
}
