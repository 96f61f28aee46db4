/*
 * Offers a list of structure types and gives the chosen one back to the page that pushed it. A tap
 * on a listed type and a name entered by the user both end in select, which announces the type and
 * closes the page with it.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';

/** Answers with a type of structure: a usual one, or one that the user names. */
@Component({
  selector: 'structure-type-select',
  imports: [IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="结构类型" />
    <ion-content>
      <div class="list">
        @for (type of types; track type) {
          <button class="row" (click)="select(type)">{{ type }}</button>
        }
        <button class="row selected" (click)="other()">
          <ion-icon name="add" />
          其他结构类型
        </button>
      </div>
    </ion-content>
  `,
})
export default class StructureTypeSelectPage {
  /**
   * The template tracks the rows by their text, so the entries have to differ from each other.
   */
  readonly types = ['钢筋混凝土框架结构', '剪力墙结构', '框架剪力墙结构', '框架筒体结构', '筒体结构', '钢结构'];

  private readonly nav = inject(Navigator);

  select(type: string): void {
    // The type goes out twice: as an event for listeners, and through close as the answer to the
    // opener.
    Velmor.events.emit('selectType', type);
    this.nav.close(type);
  }

  other(): void {
    openPicker(this.nav, 'TextEntryModalPage', { title: '其他结构类型' }).subscribe((text: string) => {
      // A blank entry selects nothing and leaves this page open; "  A " is passed on as "A".
      if (text.trim()) this.select(text.trim());
    });
  }
}
