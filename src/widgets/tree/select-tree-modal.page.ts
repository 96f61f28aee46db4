import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';

const PAUSE = 500;

/** Picks from a tree whose first column can be searched. Answers the selection, one list for each open column. */
@Component({
  selector: 'select-tree-modal',
  imports: [FormsModule, IonButton, IonContent, IonIcon, PageHeader, SelectTreeComponent],
  template: `
    <page-header [title]="header || '筛选'" [hasBack]="false">
      <ion-button startButtons (click)="cancel()">取消</ion-button>
      <ion-button (click)="save()">确定</ion-button>
      @if (!disSearchBar) {
        <div belowTitle class="search-bar">
          <ion-icon name="qv-search"></ion-icon>
          <input
            placeholder="项目关键字"
            aria-label="项目关键字"
            [(ngModel)]="regionFilterKey"
            (ngModelChange)="filterLater()"
          />
        </div>
      }
    </page-header>
    <ion-content [scrollY]="false">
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
  ctrl: SelectCtrl = {};
  selectedNode?: TreeSelection;
  disSearchBar = false;
  header = '';
  regionFilterKey = '';

  private readonly nav = inject(Navigator);
  private readonly pinyin = inject(PinyinService);
  private allNodes: TreeItem[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private readonly stopListening = Velmor.events.on('selectTreeModal:init', (nodes) => this.receive(nodes), this, true);

  ngOnInit(): void {
    this.nodes ??= [];
    this.ctrl ??= {};
    this.allNodes = this.nodes;
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.stopListening?.();
  }

  filterLater(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.filter(), PAUSE);
  }

  cancel(): void {
    this.nav.close();
  }

  save(): void {
    this.nav.close(this.selectedNode);
  }

  /** The page that asks may still be loading its tree when this one opens. */
  private receive(nodes: TreeItem[]): void {
    if (this.nodes.length === 0) this.nodes = this.allNodes = nodes;
  }

  /** What is picked may no longer be in sight, so a search starts without picks. */
  private filter(): void {
    const key = this.regionFilterKey;
    this.nodes = this.allNodes.filter(({ name }) => !key || this.pinyin.matches(name, key));
    if (this.nodes.length) this.selectedNode = [];
  }
}
