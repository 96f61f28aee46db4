/*
 * Loads the regions of one enterprise when the page starts and shows them in the inline selectors
 * and in the popups that buttons open. The popup components stand beside the scrolling content and
 * are reached by template references, so a button can call their `open` directly. The stream that
 * `open` returns goes to `show`, which keeps the `selected` part of each result. Two of the inline
 * screens write their event to the same `answer` without that step, and the page prints whatever
 * came last as JSON.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import type { Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { CodeNamePipe } from '../display/code-name.pipe';
import { DaysSelectComponent } from '../filter/days-select.component';
import { ScopeScreenComponent } from '../filter/scope-screen.component';
import { CheckboxControl } from '../form/checkbox-control.component';
import { PageHeader } from '../page-header.component';
import { CascadeSelectService } from '../tree/cascade-select.component';
import type { SelectCtrl } from '../tree/select-ctrl';
import { SelectNewTreeComponent } from '../tree/select-new-tree.component';
import { SimpleSelectTreeComponent } from '../tree/simple-select-tree.component';
import { SpecialSelectTreeComponent } from '../tree/special-select-tree.component';
import { TreeSelectScreenComponent, type TreeFilter } from '../tree/tree-select-screen.component';

/** The blocks and popups that pages keep in their templates, with the places of the sample site. */
@Component({
  selector: 'block-samples',
  imports: [
    JsonPipe,
    FormsModule,
    IonContent,
    CascadeSelectService,
    CheckboxControl,
    CodeNamePipe,
    DaysSelectComponent,
    PageHeader,
    ScopeScreenComponent,
    SelectNewTreeComponent,
    SimpleSelectTreeComponent,
    SpecialSelectTreeComponent,
    TreeSelectScreenComponent,
  ],
  template: `
    <page-header title="筛选与弹层"></page-header>
    <ion-content>
      <acceptance-screen [data]="places" [ctrl]="ctrl" (selectComplelted)="answer = $event"></acceptance-screen>
      <acceptance-screen [data]="places" [ctrl]="ctrl" [isInline]="true" [isQuiet]="true"></acceptance-screen>
      <scope-screen [data]="times" (selectComplelted)="answer = $event"></scope-screen>
      <div class="sub-title">{{ 16384 | codeName: 1 }}</div>
      <div class="list">
        <button class="row arrow" (click)="show(days.open(7, '整改时限'))">
          <span class="text">DaysSelectComponent</span>
        </button>
        <button class="row arrow" (click)="show(simple.open(places.list, [], [], '选择位置', ctrl, true))">
          <span class="text">SimpleSelectTreeComponent</span>
        </button>
        <button class="row arrow" (click)="show(cascade.open(places.list, [], [], '分部分项', ctrl))">
          <span class="text">CascadeSelectService</span>
        </button>
        <button class="row arrow" (click)="show(special.open(places.list, [], [], '验收部位', ctrl))">
          <span class="text">SpecialSelectTreeComponent</span>
        </button>
      </div>
      <div class="card">
        <checkbox-control [(ngModel)]="isUrgent" (onChange)="answer = $event.checked">紧急</checkbox-control>
        <checkbox-control [ngModel]="isUrgent" [disabled]="true">已通知</checkbox-control>
      </div>
      <div class="sub-title">使用部位</div>
      <select-new-tree [nodes]="places.list" [ctrl]="branches"></select-new-tree>
      <pre>{{ answer | json }}</pre>
    </ion-content>
    <days-select #days></days-select>
    <simple-select-tree #simple></simple-select-tree>
    <cascade-select #cascade></cascade-select>
    <special-select-tree #special></special-select-tree>
  `,
  styles: `
    select-new-tree {
      height: 220px;
      background: var(--surface);
    }
    pre {
      padding: 0 var(--gap);
      white-space: pre-wrap;
    }
  `,
})
export default class BlockSamplesPage implements OnInit {
  /**
   * The list is empty until the query answers, so a popup opened before that gets an empty tree.
   */
  places: TreeFilter = { title: '项目', label: '工程选择', list: [] };
  /**
   * The index serves as the id, and `!id` is true just for 0: '全部' starts selected, while 1 and 2
   * do not.
   */
  times = { title: '时间', list: ['全部', '最近3天', '最近7天'].map((name, id) => ({ id, name, selected: !id })) };
  /**
   * A strict comparison, so a region passes when its type is `Room` alone; one that combined it
   * with another flag would be refused.
   */
  ctrl: SelectCtrl<Region> = { canSelect: ({ regionType }) => regionType === RegionType.Room };
  /**
   * Used by the tree at the foot of the page: every node can be picked, and several at once.
   */
  branches: SelectCtrl<Region> = { canSelect: () => true, isMultiple: () => true };
  /**
   * Shared by both checkboxes. The first writes it back, the second is disabled and bound one way,
   * so it follows the first.
   */
  isUrgent = true;
  answer: unknown = null;

  private readonly api = inject(Api);

  ngOnInit(): void {
    // The new array is put into the existing object: bindings to `places.list` receive a new
    // reference, while those to `places` keep the one they have.
    this.api.regions.query(Velmor.enterpriseId).subscribe((projects) => (this.places.list = projects));
  }

  /**
   * The popup's `open` has already run when this is called; here its stream is subscribed to. A
   * result must be an object, since `selected` is taken from it without a check.
   */
  show(opened: Observable<{ selected: unknown }>): void {
    opened.subscribe(({ selected }) => (this.answer = selected));
  }
}
