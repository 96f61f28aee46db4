/*
 * Lists the offered targets, ticks those chosen so far and closes with the ticked ones. The rows
 * are new objects, so ticking changes neither the opener's targets nor its earlier choice. A
 * chosen target that is no longer on offer gets no row and so drops out of the answer.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Navigator } from '@app/core/navigator';
import { EmptyState } from '../loading/empty-state.component';
import { PageHeader } from '../page-header.component';
import { TickList, type Tickable } from './tick-list.component';

export interface ShownTarget {
  id: string | number;
  name: string;
}

/** A modal that answers the ticked targets, in the order in which they are offered. */
@Component({
  selector: 'problem-targets',
  imports: [EmptyState, IonButton, IonContent, IonFooter, PageHeader, TickList],
  template: `
    <page-header title="指标" />
    <ion-content>
      <tick-list class="red" [items]="categorys" [hasAll]="true" />
      @if (!categorys.length) {
        <empty-state />
      }
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="mIndexSel()">确定</ion-button></ion-footer>
  `,
})
export default class ProblemTargetsComponent implements OnInit {
  /** The first entry holds the targets chosen so far. */
  selIndexs?: { val: ShownTarget[] }[];
  /** The targets on offer. */
  libraries?: ShownTarget[];

  categorys: (ShownTarget & Tickable)[] = [];

  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // Ids are compared as strings, so that 7 and "7" match. Without an earlier choice the set is
    // built from undefined and is empty.
    const chosen = new Set(this.selIndexs?.[0]?.val.map(({ id }) => String(id)));
    this.categorys = (this.libraries ?? []).map(({ id, name }) => ({ id, name, checked: chosen.has(String(id)) }));
  }

  /** Confirms. */
  mIndexSel(): void {
    // Leaves out checked, so the answer holds plain targets. With nothing ticked it is an empty
    // array.
    this.nav.close(this.categorys.filter(({ checked }) => checked).map(({ id, name }) => ({ id, name })));
  }
}
