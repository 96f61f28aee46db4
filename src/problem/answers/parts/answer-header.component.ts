/*
 * Gives an answer page its title bar and hands every tap to the page. Going back runs the page's
 * `close`, which may ask about unsaved words and stay. While the page reports progress, that text
 * replaces the upload button, so no second upload starts from here.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { AnswerPage } from '../answer-page';

/** Leads to the problem's log, and uploads the stage. */
@Component({
  selector: 'answer-header',
  imports: [IonButton, PackageProgress, PageHeader],
  template: `
    <page-header [title]="heading" (back)="page.close()">
      <ion-button (click)="page.viewLog()">日志</ion-button>
      @if (page.progress; as text) {
        <package-progress [text]="text" />
      } @else {
        <ion-button (click)="page.upload()">上传</ion-button>
      }
    </page-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class AnswerHeader {
  @Input({ required: true }) heading!: string;
  @Input({ required: true }) page!: AnswerPage;
}
