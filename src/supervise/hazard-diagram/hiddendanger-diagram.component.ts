/*
 * Shows a page of another web app in a sandboxed frame that fills the content, or a message to
 * contact the administrator when no usable address is configured. The choice is made once, when
 * the component is created.
 */
import { Component, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonContent } from '@ionic/angular/ion-content';
import { settings } from '@app/settings';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** The diagram of hidden dangers, which the supervision's own web app draws. */
@Component({
  selector: 'hiddendanger-diagram',
  imports: [EmptyState, IonContent, PageHeader],
  template: `
    <page-header title="隐患图谱" />
    <ion-content>
      @if (srcUrl) {
        <iframe
          title="隐患图谱"
          sandbox="allow-scripts allow-same-origin allow-forms allow-modals allow-popups"
          [src]="srcUrl"
        ></iframe>
      } @else {
        <empty-state text="未配置隐患图谱的地址，请联系管理员" />
      }
    </ion-content>
  `,
  styles: `
    iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export default class HiddendangerDiagramComponent {
  readonly srcUrl =
    /^https?:\/\//i.test(settings.supervisionWebApp) &&
    inject(DomSanitizer).bypassSecurityTrustResourceUrl(
      `${settings.supervisionWebApp.replace(/\/$/, '')}/app/index.html#/`,
    );
}
