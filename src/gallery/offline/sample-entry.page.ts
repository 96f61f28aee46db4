import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import type { LocalBizProblems } from '@app/core/local/modules/local-biz-problems';
import type { PackageRegion } from '@app/core/local/modules/package.model';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';
import { recordSampleProblem } from './sample-problem';

/** Stands for the entry page of a business that has none yet: it shows what it was given and records a sample problem. */
@Component({
  selector: 'sample-entry',
  imports: [IonButton, IonContent, IonFooter, JsonPipe, PageHeader],
  template: `
    <page-header title="样例记录" />
    <ion-content>
      <pre>{{ { region: region?.name ?? region?.id, init, data } | json }}</pre>
    </ion-content>
    @if (local) {
      <ion-footer class="bottom-bar">
        <ion-button fill="outline" (click)="save(true)">暂存</ion-button>
        <ion-button (click)="save(false)">保存</ion-button>
      </ion-footer>
    }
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
  local?: LocalBizProblems;
  region?: Partial<PackageRegion>;
  init?: object;
  data?: object;

  private readonly nav = inject(Navigator);

  async save(isStashed: boolean): Promise<void> {
    await recordSampleProblem(this.local!, isStashed);
    this.nav.close();
  }
}
