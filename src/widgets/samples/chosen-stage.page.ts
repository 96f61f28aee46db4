import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '../page-header.component';
import type { ChosenStage } from '../project/project-tree.page';

/** Stands for the page that follows the choice of a stage or project. */
@Component({
  selector: 'chosen-stage',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="已选工程"></page-header>
    <ion-content class="ion-padding">{{ (region ?? project)?.allName || project?.name }} {{ region?.id }}</ion-content>
  `,
})
export default class ChosenStagePage {
  region?: ChosenStage;
  project?: ChosenStage;
  extra?: object;
  type?: string;
}
