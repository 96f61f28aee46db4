import { JsonPipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { PackageRegion } from '@app/core/local/modules/package.model';
import { PageHeader } from '@app/widgets/page-header.component';

/** Stands for the entry page of a business that has none yet: it shows what it was given. */
@Component({
  selector: 'sample-entry',
  imports: [IonContent, JsonPipe, PageHeader],
  template: `
    <page-header title="样例记录" />
    <ion-content>
      <pre>{{ { region: region?.name ?? region?.id, init, data } | json }}</pre>
    </ion-content>
  `,
  styles: `
    pre {
      margin: 0;
      padding: 16px;
      font-size: 14px;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
})
export default class SampleEntryPage {
  region?: Partial<PackageRegion>;
  init?: object;
  data?: object;
}
