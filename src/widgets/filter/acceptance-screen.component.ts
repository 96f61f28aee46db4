import { Component, Input, inject, type OnChanges, type SimpleChanges } from '@angular/core';
import type { Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import { notLoaded } from '../loading/not-loaded';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import type { TreeItem, TreeSelection } from '../tree/select-ctrl';
import { SelectTreeComponent } from '../tree/select-tree.component';
import { TreeChipsComponent } from '../tree/tree-chips.component';
import { TreeSelectScreenComponent, type TreeFilter } from '../tree/tree-select-screen.component';

interface TreeNode extends TreeItem {
  parentId?: string;
  regionType?: number;
}

const SUPPLIERS = '供货商';
const MOST_SUPPLIERS = 50;
const WITH_SUPPLIERS = 4;

/** Which nodes can be picked, by the title of the block; any under the other titles. */
const isPickable: Record<string, (node?: TreeNode) => boolean> = {
  材料: (node) => !!node && !node.parentId,
  项目: (node) => node?.regionType === RegionType.Stage,
  分部分项: (node) => node?.children?.length === 0,
};

/**
 * A block of a filter page that picks from a tree by the rules of its title, and under 供货商 searches the suppliers of
 * the server. "select:ca" tells what was picked, so that the page can give it back when it opens again.
 */
@Component({
  selector: 'acceptance-screen',
  imports: [BottomSheet, SelectTreeComponent, TreeChipsComponent, VelmorSearchbarComponent],
  template: `
    @if (data) {
      @if (data.title) {
        <div class="sub-title">{{ data.title }}</div>
      }
      <div class="list">
        <button class="row arrow" (click)="selectNode()">
          <span class="text">{{ data.label }}</span>
          添加
        </button>
      </div>
      <tree-chips [chips]="data.selectItem" (remove)="clearItem($event)"></tree-chips>
      @if (display) {
        <bottom-sheet [title]="data.label" (dismiss)="cancel()" (confirm)="sure()">
          @if (data.title === suppliers) {
            <velmor-searchbar placeholder="请输入供货商名称" (outPut)="change($event)"></velmor-searchbar>
          }
          <select-tree [nodes]="data.list" [(selected)]="selectedNode" [ctrl]="ctrl ?? rules"></select-tree>
        </bottom-sheet>
      }
    }
  `,
})
export class AcceptanceScreenComponent extends TreeSelectScreenComponent implements OnChanges {
  /** `selectedNode` is what "select:ca" told before. */
  @Input() declare data?: TreeFilter & { selectedNode?: TreeSelection };
  override isQuiet = true;

  protected readonly suppliers = SUPPLIERS;
  private readonly api = inject(Api);
  private search?: Subscription;

  ngOnChanges({ data }: SimpleChanges): void {
    if (!data) return;
    const test = isPickable[this.data?.title ?? ''] ?? (() => true);
    this.rules = { canSelect: test, isMultiple: ([first]) => test(first) };
    this.selectedNode = this.data?.selectedNode ?? [];
  }

  override sure(): void {
    super.sure();
    Velmor.events.emit('select:ca', this.selectedNode);
  }

  change(text: string): void {
    this.search?.unsubscribe();
    if (!text || text === '%') return;
    this.search = this.api.enterprises
      .partners(Velmor.enterpriseId, undefined, WITH_SUPPLIERS, text)
      .subscribe({ next: (found) => (this.data!.list = found.slice(0, MOST_SUPPLIERS)), error: notLoaded() });
  }
}
