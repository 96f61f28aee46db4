/*
 * Hands a typed text back in two ways: as a global event and as the value the page closes with.
 * The textarea writes straight into `text`, and the confirm button checks it before either answer
 * goes out.
 */
import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';

/** Takes the text of a problem of the user's own. Answers it, also by the event "customtext". */
@Component({
  selector: 'custom-problem-text',
  imports: [FormsModule, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="自定义问题">
      <ion-button (click)="ok()">确定</ion-button>
    </page-header>
    <ion-content>
      <div class="list">
        <label class="field stacked required">
          <span>问题</span>
          <textarea placeholder="请输入问题" [(ngModel)]="text"></textarea>
        </label>
      </div>
    </ion-content>
  `,
})
export default class CustomProblemTextPage {
  text = '';

  private readonly nav = inject(Navigator);

  ok(): void {
    const text = this.text.trim();
    // Spaces alone trim down to an empty text, so such input brings up the toast, sends no event
    // and leaves the page open.
    if (!text) return toast('请输入问题');
    Velmor.events.emit('customtext', text);
    this.nav.close(text);
  }
}
