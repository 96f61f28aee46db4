import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator, type PageSource } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';

interface Report {
  name: string;
  icon: string;
  page: PageSource<any>;
  params?: object;
}

const reports: Report[] = [
  {
    name: '工序验收报表',
    icon: 'qv-check-c',
    page: () => import('@app/acceptance/batch-lists/acceptance-batch-report.page'),
  },
  {
    name: '验收批列表',
    icon: 'qv-list',
    page: () => import('@app/acceptance/batch-lists/acceptance-batch-list.page'),
  },
];

/** The tab 报表. A report opens over the tabs. */
@Component({
  selector: 'report-center',
  imports: [IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="报表" [hasBack]="false" />
    <ion-content>
      <div class="list">
        @for (report of reports; track report) {
          <button class="row arrow" (click)="nav.root.push(report.page, report.params)">
            <ion-icon [name]="report.icon" />
            <span class="text">{{ report.name }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class ReportCenterPage {
  protected readonly nav = inject(Navigator);
  protected readonly reports = reports;
}
