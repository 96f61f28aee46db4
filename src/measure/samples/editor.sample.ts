/*
 * Hosts the current drawing editor in a page that does not scroll, and passes it the package, the
 * selection and the search switch. The header names the first target only, even when several are
 * measured together.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsMapComponent } from '../editor/measure-batchs-map.component';
import type { BatchSelection } from '../select/batch-selection.model';

/** The drawing editor without its work area. */
@Component({
  selector: 'editor-sample',
  imports: [IonContent, MeasureBatchsMapComponent, PageHeader],
  template: `
    <page-header [title]="data.event.targets[0].name" />
    <ion-content [scrollY]="false">
      <measure-batchs-map [data]="data" [local]="local" [showSearch]="showSearch" />
    </ion-content>
  `,
})
export default class EditorSample {
  local!: LocalMeasure;
  data!: BatchSelection;
  /**
   * Stays false unless the entry's params carry it, as those of `editor-search` do.
   */
  showSearch = false;
}
