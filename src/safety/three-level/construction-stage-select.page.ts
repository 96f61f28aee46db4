/*
 * Lists the construction stages for one kind of works and marks the one chosen before. The list is
 * built once in ngOnInit, so type and selectItem must be set by then; selecting and confirming are
 * inherited from the picker.
 */
import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { PickerPage } from '@app/widgets/picker/picker.page';
import { buildingStages, municipalStages } from '@app/widgets/project/construction-stages';

/**
 * The values of type that are told apart below.
 */
const [BUILDING_WORKS, MUNICIPAL_WORKS] = [1, 2];

/** Picks the stage that the works are at. Answers a list of none or one. */
@Component({
  selector: 'construction-stage-select',
  imports: [ChoiceMark, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="请选择施工阶段"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      <div class="sub-title">{{ caption }}</div>
      <div class="list">
        @for (stage of data; track stage.id) {
          <button class="row" [class.selected]="stage.checked" (click)="select(stage)">
            <span class="text">{{ stage.name }}</span>
            <choice-mark [checked]="stage.checked" />
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class ConstructionStageSelectPage extends PickerPage implements OnInit {
  /** The project's kind of works. */
  type?: number;
  /** The code of the stage that was chosen before. */
  selectItem?: string | number;

  override event = 'slectStage' as const;
  caption = '';

  override ngOnInit(): void {
    // A type that is missing, zero or not a number counts as building works.
    const kind = Number(this.type) || BUILDING_WORKS;
    const stages = kind === BUILDING_WORKS ? buildingStages : municipalStages;
    this.caption = kind === MUNICIPAL_WORKS ? '市政工程' : '房建工程';
    // Each stage is copied, so the marks never reach the shared lists. The code may come as text:
    // '3' marks the stage with id 3, while undefined becomes NaN and marks none.
    this.data = stages.map((stage) => ({ ...stage, checked: stage.id === Number(this.selectItem) }));
  }
}
