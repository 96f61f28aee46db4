import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { defaultIfEmpty, filter, interval, take } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectCtrl, TreeSelection } from '@app/widgets/tree/select-ctrl';
import { TreeChipsComponent, type TreeChip } from '@app/widgets/tree/tree-chips.component';
import type { TreeFilter } from '@app/widgets/tree/tree-select-screen.component';

export interface ChosenNode extends TreeChip {
  /** The names on its path, run together. */
  allName?: string;
}

export interface NodeFilter extends TreeFilter {
  selectItem?: ChosenNode[];
}

/** How often, and how many times, an open tree looks for a list that is still loading. */
const LOOK_EVERY = 500;
const LOOKS = 10;

/** A block of the material filter: a row that opens a tree on a page of its own, and what was picked there as chips. */
@Component({
  selector: 'acceptance-screen',
  imports: [TreeChipsComponent],
  template: `
    @if (data) {
      @if (data.title) {
        <div class="sub-title">{{ data.title }}</div>
      }
      <div class="list">
        <button class="row arrow" (click)="selectNode()">
          <span class="text">{{ data.label }}</span>
        </button>
      </div>
      <tree-chips [chips]="data.selectItem" (remove)="clearItem($event)" />
    }
  `,
})
export class MaterialAcceptanceScreenComponent {
  @Input() data?: NodeFilter;
  @Input() ctrl?: SelectCtrl;
  @Input() disSearchBar = false;
  /** All chips, whenever the tree closes or a chip is removed. */
  @Output() readonly selectComplelted = new EventEmitter<ChosenNode[] | undefined>();

  /** The path of the last pick, with which the tree opens again. */
  private selectedNode?: TreeSelection;
  private readonly nav = inject(Navigator);

  selectNode(): void {
    const { data, ctrl, disSearchBar } = this;
    // The tree changes the path in place, also when it is cancelled afterwards.
    const selectedNode = this.selectedNode?.map((level) => [...level]);
    const choice = openPicker(this.nav, 'SelectTreeModalPage', { nodes: data!.list, ctrl, selectedNode, disSearchBar })
      .pipe(defaultIfEmpty(undefined))
      .subscribe((path?: TreeSelection) => (path ? this.sure(path) : this.report()));
    // Only while this tree is open: the next one may be another block's.
    if (!data!.list?.length) choice.add(this.handOverLateList());
  }

  clearItem({ id }: ChosenNode): void {
    this.data!.selectItem = this.data!.selectItem?.filter((chip) => chip.id !== id);
    this.report();
  }

  /** Adds to what was chosen before. */
  private sure(path: TreeSelection<TreeChip>): void {
    this.selectedNode = path;
    const chips = this.data!.selectItem ?? [];
    const allName = path.map(([first]) => first?.name ?? '').join('');
    const added = (path.at(-1) ?? []).filter(({ id }) => !chips.some((chip) => chip.id === id));
    this.data!.selectItem = [...chips, ...added.map(({ id, name }) => ({ id, name, allName }))];
    this.report();
  }

  private report(): void {
    this.selectComplelted.emit(this.data!.selectItem);
  }

  private handOverLateList() {
    return interval(LOOK_EVERY)
      .pipe(
        take(LOOKS),
        filter(() => !!this.data!.list?.length),
        take(1),
      )
      .subscribe(() => Velmor.events.emit('selectTreeModal:init', this.data!.list));
  }
}
