import { Directive, ElementRef, Injector, Input, afterNextRender, inject } from '@angular/core';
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

  private failed?: { tap: number; lists: Item[][]; retry: () => void };

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  isMultiple(column: Item[]): boolean {
    return this.ctrl.isMultiple?.(column) ?? false;
  }

  /** Asks again for the branch that failed to open, as long as the user has not gone on. */
  protected get retry(): (() => void) | undefined {
    return this.failed?.tap === this.taps && this.failed.lists === this.lists ? this.failed.retry : undefined;
  }

  protected openBranch(position: number, item: Item): void {
    const tap = ++this.taps;
    this.lists.length = position + 1;
    childrenOf(this.ctrl, item).subscribe({
      next: (children) => {
        if (tap === this.taps && children?.length) this.openColumn(children as Item[]);
      },
      error: Velmor.error(() => {
        if (tap !== this.taps) return;
        this.failed = { tap, lists: this.lists, retry: () => this.openBranch(position, item) };
        this.showLastColumn();
      }),
    });
  }

  protected openColumn(column: Item[]): void {
    this.lists.push(column);
    this.showLastColumn();
  }

  private showLastColumn(): void {
    afterNextRender(() => (this.host.scrollLeft = this.host.scrollWidth), { injector: this.injector });
  }
}
