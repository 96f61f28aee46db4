import {
  Component,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  Output,
  afterNextRender,
  inject,
  type OnChanges,
  type SimpleChanges,
} from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { childrenOf, type SelectCtrl, type TreeItem, type TreeSelection } from './select-ctrl';
import { SelectListComponent, type ColumnChange } from './select-list.component';

/**
 * A tree as columns side by side: choosing an item opens its children as the next column. Shares one selection with
 * the page, `[(selected)]`, and changes it in place. Fills the height it is given.
 */
@Component({
  selector: 'select-tree',
  imports: [SelectListComponent],
  template: `
    @for (column of lists; track column) {
      <select-list
        [class.halfmore]="halfFlag"
        [class.last]="$last"
        [list]="column"
        [ctrl]="ctrl"
        [multiple]="ctrl.isMultiple?.(column) ?? false"
        [selected]="selected[$index]"
        (selectedChange)="choose($index, $event)"
      ></select-list>
    }
  `,
  styles: `
    .halfmore {
      flex-basis: 50.1%;
    }
  `,
  host: { class: 'columns' },
})
export class SelectTreeComponent implements OnChanges {
  /** The first column. A new list closes the others. */
  @Input() nodes?: TreeItem[];
  /** Columns that are open already. */
  @Input() lists: TreeItem[][] = [];
  @Input()
  get selected(): TreeSelection {
    return this.selection;
  }
  set selected(selection: TreeSelection | undefined) {
    this.selection = selection ?? [];
  }
  @Input({ required: true }) ctrl!: SelectCtrl;
  /** Wide columns: two fit side by side. */
  @Input() halfFlag = false;
  /** Also reports a selection that the page has set. */
  @Output() readonly selectedChange = new EventEmitter<TreeSelection>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private selection: TreeSelection = [];
  /** Children that arrive after a newer tap are dropped. */
  private taps = 0;

  ngOnChanges({ nodes, lists, selected }: SimpleChanges): void {
    if (nodes && this.nodes) this.lists = this.nodes.length ? [this.nodes] : [];
    // The page can't take the answer while it is being drawn.
    if (selected?.currentValue) queueMicrotask(() => this.selectedChange.emit(this.selected));
    this.lists ??= [];
    if (selected || lists) this.openPath(++this.taps);
  }

  choose(column: number, { item, items }: ColumnChange): void {
    const tap = ++this.taps;
    this.lists.length = column + 1;
    this.selected.splice(column, Infinity, items);
    childrenOf(this.ctrl, item).subscribe({
      next: (children) => {
        if (tap === this.taps && children?.length) this.open(children);
      },
      error: Velmor.error(() => Velmor.events.emit('message:toast', { message: '加载失败' })),
    });
    this.selectedChange.emit(this.selected);
  }

  private open(column: TreeItem[]): void {
    this.lists.push(column);
    afterNextRender(() => (this.host.scrollLeft = this.host.scrollWidth), { injector: this.injector });
  }

  /** Opens the columns that lead to what is chosen. */
  private openPath(tap: number, column = 0, parent?: TreeItem): void {
    const chosen = this.selected[column]?.[0];
    if (!chosen || tap !== this.taps) return;
    const goOn = () => {
      const item = this.lists[column].find(({ id }) => id == chosen.id);
      this.openPath(tap, column + 1, item);
    };
    if (this.lists[column]) return goOn();
    if (!parent?.children) return;
    childrenOf(this.ctrl, parent).subscribe({
      next: (children) => {
        if (tap !== this.taps) return;
        this.open(children?.length ? children : parent.children!);
        goOn();
      },
      error: Velmor.error(),
    });
  }
}
