/*
 * Shows a short list in which a tap leaves at most one entry checked, and hands that entry back.
 * `type` picks the list and `selectItem` the first mark in `ngOnInit`; `select` moves the mark,
 * and `ok` answers with an array, sending it as an event as well unless `isPop` is set.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import { buildingStages } from '@app/widgets/project/construction-stages';

const STAGES = 1;
const INFORMATION = [
  { id: 1, name: '动态信息1' },
  { id: 2, name: '动态信息2' },
  { id: 4, name: '动态信息13' },
];

/** Picks a construction stage or a piece of dynamic information. Answers with a list of one or none. */
@Component({
  selector: 'dangerous-info-component',
  imports: [ChoiceMark, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="动态信息"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      @for (heading of headings; track heading) {
        <div class="sub-title">{{ heading }}</div>
        <div class="list">
          @for (entry of list; track entry.id) {
            <button class="row" [class.selected]="entry.checked" (click)="select(entry)">
              <span class="text">{{ entry.name }}</span>
              <choice-mark [checked]="entry.checked" />
            </button>
          }
        </div>
      }
    </ion-content>
  `,
})
export default class DangerousInfoComponent implements OnInit {
  /** 1 offers the stages. */
  type?: number | string;
  /** The id that is chosen at first. */
  selectItem?: number | string;
  /** Answers by its result alone, without the event. */
  isPop?: boolean;

  list: SelectableItem[] = [];

  protected readonly headings = ['过程及作业面高度', '动态信息2'];
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // Parameters may come as text, hence `Number`. Without a `type` it gives NaN, which is not 1,
    // so the dynamic information is offered.
    const entries = Number(this.type) === STAGES ? buildingStages : INFORMATION;
    // Copies the entries, since `checked` would otherwise stay on the shared constants for the
    // next visit. Without a `selectItem` nothing is marked.
    this.list = entries.map((entry) => ({ ...entry, checked: entry.id === Number(this.selectItem) }));
  }

  select(entry: SelectableItem): void {
    // A second tap on the checked entry takes its mark off, so the answer can be empty.
    for (const one of this.list) one.checked = one === entry && !one.checked;
  }

  ok(): void {
    const chosen = this.list.filter(({ checked }) => checked);
    if (!this.isPop) Velmor.events.emit('slectStage', chosen);
    this.nav.close(chosen);
  }
}
