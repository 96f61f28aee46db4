/*
 * Shows the building and the municipal stages under a heading each and answers with the name of
 * the tapped one, first by event and then as the result of closing. The ids serve just to track
 * the rows.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '../page-header.component';
import { buildingStages, municipalStages } from './construction-stages';

/** Picks a construction stage. Answers its name by the event "selectStage". */
@Component({
  selector: 'stage-select',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="施工阶段"></page-header>
    <ion-content>
      @for (kind of kinds; track kind.name) {
        <div class="sub-title">{{ kind.name }}</div>
        <div class="list">
          @for (stage of kind.stages; track stage.id) {
            <button class="row" (click)="select(stage.name)">{{ stage.name }}</button>
          }
        </div>
      }
    </ion-content>
  `,
})
export default class StageSelectPage {
  readonly kinds = [
    { name: '房建工程', stages: buildingStages },
    { name: '市政工程', stages: municipalStages },
  ];

  private readonly nav = inject(Navigator);

  /**
   * Some names, such as 基础施工, stand under both headings, so the answer does not tell which kind of
   * works was meant.
   */
  select(stage: string): void {
    Velmor.events.emit('selectStage', stage);
    this.nav.close(stage);
  }
}
