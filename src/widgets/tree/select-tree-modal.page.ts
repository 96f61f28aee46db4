/*
 * Shows a tree in columns under a search bar and closes with the picks, or without a result on
 * cancel. `allNodes` holds the full first column, while `nodes` holds the part on display, which
 * is handed to the tree. The first column comes either with the page or later through the
 * `selectTreeModal:init` event. A search term waits for a pause in typing, then narrows `nodes`
 * from `allNodes` and clears `selectedNode`, the selection that the tree shares and `save` answers
 * with.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '../loading/empty-state.component';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';

const PAUSE = 500;

/** Picks from a tree whose first column can be searched. Answers the selection, one list for each open column. */
@Component({
  selector: 'select-tree-modal',
  imports: [EmptyState, IonButton, IonContent, PageHeader, SelectTreeComponent, VelmorSearchbarComponent],
  template: `
    <page-header [title]="header || '筛选'" [hasBack]="false">
      <ion-button startButtons (click)="cancel()">取消</ion-button>
      <ion-button (click)="save()">确定</ion-button>
      @if (!disSearchBar) {
        <velmor-searchbar belowTitle placeholder="项目关键字" (outPut)="filterLater($event)"></velmor-searchbar>
      }
    </page-header>
    <ion-content class="plain" [scrollY]="false">
      @if (allNodes.length && !nodes.length) {
        <empty-state></empty-state>
      }
      <select-tree [nodes]="nodes" [(selected)]="selectedNode" [ctrl]="ctrl"></select-tree>
    </ion-content>
  `,
  styles: `
    select-tree {
      height: 100%;
      background: var(--surface);
    }
  `,
})
export default class SelectTreeModalPage implements OnInit, OnDestroy {
  nodes: TreeItem[] = [];
  /**
   * An empty object stands for a tree without rules of its own.
   */
  ctrl: SelectCtrl = {};
  selectedNode?: TreeSelection;
  disSearchBar = false;
  header = '';

  protected allNodes: TreeItem[] = [];
  private readonly nav = inject(Navigator);
  private readonly pinyin = inject(PinyinService);
  private timer?: ReturnType<typeof setTimeout>;
  private readonly stopListening = Velmor.events.on('selectTreeModal:init', (nodes) => this.receive(nodes), this, true);

  ngOnInit(): void {
    // A caller may have replaced the defaults with null or undefined, and `allNodes.length` is
    // read in the template.
    this.nodes ??= [];
    this.ctrl ??= {};
    this.allNodes = this.nodes;
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.stopListening?.();
  }

  filterLater(key: string): void {
    // Each new term restarts the wait, so terms typed less than 500 ms apart lead to one search,
    // for the last of them.
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.filter(key), PAUSE);
  }

  cancel(): void {
    this.nav.close();
  }

  save(): void {
    this.nav.close(this.selectedNode);
  }

  /** The page that asks may still be loading its tree when this one opens. */
  private receive(nodes: TreeItem[]): void {
    // A first column that is already there wins, so a later event can't replace it.
    if (this.allNodes.length === 0) this.nodes = this.allNodes = nodes;
  }

  /** What is picked may no longer be in sight, so a search starts without picks. */
  private filter(key: string): void {
    // Always starts from the full list, so a shorter term brings items back. An empty term matches
    // everything.
    this.nodes = this.allNodes.filter(({ name }) => !key || this.pinyin.matches(name, key));
    this.selectedNode = [];
  }
}
