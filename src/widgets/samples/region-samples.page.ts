/*
 * Puts four kinds of region panels into tabs and prints the latest result below them. All panels
 * write to the one field `answer`, so a choice in one tab replaces that of another. The first tab
 * can also feed the answer back into its tree, to show how it reopens with a given selection. Only
 * the filter blocks get data from this page, through the query in `ngOnInit`.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { AcceptanceScreenComponent } from '../filter/acceptance-screen.component';
import { PageHeader } from '../page-header.component';
import { RegionMultiSelectPage } from '../region/region-multi-select.component';
import { RegionTreeSelectComponent, type RegionChoice } from '../region/region-tree-select.component';
import { TargetRegionSelectComponent } from '../report-filter/target-region-select.component';
import { TabComponent } from '../tabs/tab.component';
import { TabsetComponent } from '../tabs/tabset.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';

/**
 * The chips turn a position into a level with `$index + 1`: '公司' is 1 and '楼栋' is 4. A name
 * inserted in between shifts the levels after it.
 */
const levels = ['公司', '项目', '分期', '楼栋'];

/** The panels that pick several places, each as its page would hold it. */
@Component({
  selector: 'region-samples',
  imports: [
    JsonPipe,
    IonContent,
    AcceptanceScreenComponent,
    PageHeader,
    RegionMultiSelectPage,
    RegionTreeSelectComponent,
    TabComponent,
    TabsetComponent,
    TargetRegionSelectComponent,
  ],
  template: `
    <page-header title="部位选择"></page-header>
    <ion-content>
      <tabset>
        <tab title="对比">
          <div class="chips four">
            @for (name of levels; track name) {
              <button class="chip" [class.selected]="level === $index + 1" (click)="level = $index + 1">
                {{ name }}
              </button>
            }
          </div>
          <region-tree-select #tree [indexLevel]="level" (selectComplelted)="answer = $event"></region-tree-select>
          <button class="row" (click)="tree.regionInit(answer?.region?.slice(1) ?? [])">删除第一个后重新打开</button>
        </tab>
        <tab title="部位与分项">
          <sort-popover [typeId]="16384" (selectComplelted)="answer = $any($event)"></sort-popover>
        </tab>
        <tab title="多选">
          <region-multi-select (selectComplelted)="answer = $any($event)"></region-multi-select>
        </tab>
        <tab title="筛选">
          @for (block of blocks; track block.title) {
            <acceptance-screen [data]="block" (selectComplelted)="answer = $any($event)"></acceptance-screen>
          }
        </tab>
      </tabset>
      <pre class="ion-padding-horizontal">{{ answer | json }}</pre>
    </ion-content>
  `,
  styles: `
    region-tree-select,
    sort-popover,
    region-multi-select {
      height: 420px;
    }
  `,
})
export default class RegionSamplesPage implements OnInit {
  readonly levels = levels;
  /**
   * Counts from 1, so the page opens with '项目' selected.
   */
  level = 2;
  /**
   * Typed for the tree of the first tab; the other panels are cast with `$any`, so their results
   * may have another shape. The reopen button drops the first region, [A, B, C] becoming [B, C],
   * and passes an empty list when there is no answer or no `region`.
   */
  answer?: RegionChoice;
  /**
   * The first block must stay the project one, because `ngOnInit` fills it by its index. The
   * second keeps its empty list.
   */
  blocks: TreeFilter[] = [
    { title: '项目', label: '工程选择', list: [] },
    { title: '供货商', label: '供货商选择', list: [] },
  ];

  private readonly api = inject(Api);

  ngOnInit(): void {
    // Sets the list inside the existing block, so the `[data]` input keeps the same object and
    // Angular sees no new input value.
    this.api.regions.query(Velmor.enterpriseId).subscribe((projects) => (this.blocks[0].list = projects));
  }
}
