/*
 * Edits one text in a modal page. The opener fills `des` beforehand, the textarea binds to it, and
 * back as well as confirm close the page through `ok()` with whatever it then holds.
 */
import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';

/** The plan for next week. Going back answers with the text too, so nothing typed is lost. */
@Component({
  selector: 'dangerous-description',
  imports: [FormsModule, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="下周计划" (back)="ok()"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      <div class="list">
        <label class="field stacked">
          <span>计划内容</span>
          <textarea rows="8" placeholder="请输入下周计划" [(ngModel)]="des"></textarea>
        </label>
      </div>
    </ion-content>
  `,
})
export default class DangerousDescriptionComponent {
  /**
   * Blank when the opener gives no plan; emptying the field answers with '', which clears the
   * plan.
   */
  des = '';

  private readonly nav = inject(Navigator);

  ok(): void {
    this.nav.close(this.des);
  }
}
