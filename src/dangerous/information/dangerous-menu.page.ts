/*
 * Shows a fixed menu of project documents and opens the page behind the entry tapped.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator, type PageSource } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';

/**
 * Each page is imported by a function that is called only on navigation, so opening the menu loads
 * none of them. The titles must differ from each other, because the template tracks the rows by
 * title. A new entry needs no change to the template.
 */
const ENTRIES: { title: string; page: PageSource<any> }[] = [
  { title: '复工情况上报', page: () => import('@app/progress/resumption/work-resumption-report.page') },
  { title: '资料文件', page: () => import('@app/media/documents/attachment-list.page') },
  { title: '站点信息', page: () => import('@app/map/site/site-editor.page') },
  { title: '危大工程基本情况', page: () => import('./dangerous-basic-info.page') },
  { title: '执法文书电子送达确认书（负责人）', page: () => import('./eng-equipment-record.page') },
];

@Component({
  selector: 'dangerous-menu',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="项目资料" />
    <ion-content>
      <div class="list">
        @for (entry of entries; track entry.title) {
          <button class="row arrow" (click)="nav.push(entry.page)">
            <span class="text">{{ entry.title }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class DangerousMenuPage {
  protected readonly entries = ENTRIES;
  protected readonly nav = inject(Navigator);
}
