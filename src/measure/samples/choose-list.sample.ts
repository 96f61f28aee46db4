/*
 * Shows the pile list under a header that joins the region's name and the alias of
 * `data.libExtend`. Header and list read the same `data` object, so what the list changes in it
 * also reaches the title.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureChooseListV1Component } from '../choose-list/measure-choose-list-v1.component';
import type { BatchSelection } from '../select/batch-selection.model';

/** The first list of piles without its work area. The title tells what was picked. */
@Component({
  selector: 'choose-list-sample',
  imports: [IonContent, MeasureChooseListV1Component, PageHeader],
  template: `
    <page-header [title]="data.event.region.name + ' ' + (data.libExtend?.aliasName ?? '')" />
    <ion-content [scrollY]="false"><measure-choose-list [data]="data" [local]="local" /></ion-content>
  `,
})
export default class ChooseListSample {
  local!: LocalMeasure;
  /**
   * Has to be set before the first render, since the title reads `data.event.region.name`
   * unguarded; without a `libExtend` the alias is left empty.
   */
  data!: BatchSelection;
}
