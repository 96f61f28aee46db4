import { Component, EventEmitter, Input, Output } from '@angular/core';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';
import { TreeChipsComponent, type TreeChip } from './tree-chips.component';

/** The record that a filter page keeps for such a block. The block changes `selectItem` in it. */
export interface TreeFilter {
  title?: string;
  label: string;
  /** The first column of the tree. */
  list: TreeItem[];
  selectItem?: TreeChip[];
}

/** A block of a filter page: a row that opens a tree, and what was picked there as chips. Its content stands above the tree. */
@Component({
  selector: 'acceptance-screen',
  imports: [BottomSheet, SelectTreeComponent, TreeChipsComponent],
  template: `
    @if (data) {
      @if (data.title && !isInline) {
        <div class="sub-title">{{ data.title }}</div>
      }
      <div class="list">
        @if (isInline) {
          <button class="field arrow" (click)="selectNode()">
            <span>{{ data.title }}</span>
            <span>{{ data.label }}</span>
          </button>
        } @else {
          <button class="row arrow" (click)="selectNode()">
            <span class="text">{{ data.label }}</span>
          </button>
        }
      </div>
      <tree-chips [chips]="data.selectItem" (remove)="clearItem($event)"></tree-chips>
      @if (display) {
        <bottom-sheet [title]="data.label" (dismiss)="cancel()" (confirm)="sure()">
          <ng-content />
          <select-tree [nodes]="data.list" [(selected)]="selectedNode" [ctrl]="ctrl ?? rules"></select-tree>
        </bottom-sheet>
      }
    }
  `,
})
export class TreeSelectScreenComponent {
  @Input() data?: TreeFilter;
  @Input() ctrl?: SelectCtrl;
  /** The removal of a chip is not reported. */
  @Input() isQuiet = false;
  /** The title stands in the row, before the label. */
  @Input() isInline = false;
  /** A chip is named by its record's `fullName`. */
  @Input() showsFullNames = false;
  /** All chips, whenever the tree closes or a chip is removed. */
  @Output() readonly selectComplelted = new EventEmitter<TreeChip[]>();

  display = false;
  /** Kept between openings. */
  selectedNode: TreeSelection = [];
  /** Apply when the page has none. */
  protected rules: SelectCtrl = {};

  selectNode(): void {
    this.display = true;
  }

  cancel(): void {
    this.display = false;
    this.emit();
  }

  sure(): void {
    this.filter({ regions: this.selectedNode.at(-1) ?? [] });
  }

  /** Adds to what was chosen before. */
  filter({ regions }: { regions: (TreeChip & { fullName?: string })[] }): void {
    const chips = (this.data!.selectItem ??= []);
    for (const { id, name, aliasName, fullName, regionId } of regions) {
      if (chips.some((chip) => chip.id == id)) continue;
      chips.push(
        this.showsFullNames && fullName ? { id, name: fullName, regionId } : { id, name, aliasName, regionId },
      );
    }
    this.cancel();
  }

  clearItem({ id }: TreeChip): void {
    this.data!.selectItem = this.data!.selectItem?.filter((chip) => chip.id != id);
    if (!this.isQuiet) this.emit();
  }

  private emit(): void {
    this.selectComplelted.emit(this.data!.selectItem);
  }
}
