/*
 * Lists the parts it is given, narrows that list by the search text and closes with the chosen
 * part. `parts` stays as given and `shown` is rebuilt from it on each search, so a shorter text
 * brings rows back. A tap on a row answers at once, while the header's button answers the part
 * that was chosen before.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import type { HousePart } from '@app/core/values/house-parts';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** Picks the part of a house in which a problem lies, and answers it. */
@Component({
  selector: 'part-select-modal',
  imports: [ChoiceMark, EmptyState, IonButton, IonContent, PageHeader, VelmorSearchbarComponent],
  template: `
    <page-header title="选择部位">
      <ion-button (click)="ok()">确定</ion-button>
      <velmor-searchbar belowTitle (outPut)="outs($event)"></velmor-searchbar>
    </page-header>
    <ion-content>
      <div class="list">
        @for (part of shown; track part.id) {
          <button class="row" [class.selected]="part === selected" (click)="selectorParts(part)">
            <span class="text">{{ part.partName }}</span>
            <choice-mark [checked]="part === selected" />
          </button>
        } @empty {
          <empty-state />
        }
      </div>
    </ion-content>
  `,
})
export default class PartSelectModalPage implements OnInit {
  parts: HousePart[] = [];
  /** The one chosen before. */
  selected?: HousePart;

  shown: HousePart[] = [];

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    // `shown` starts empty, so without this first pass the page would show its empty state until
    // the searchbar emits something.
    this.outs('');
  }

  outs(text: string): void {
    this.shown = this.parts.filter(({ partName }) => partName.includes(text));
  }

  selectorParts(part: HousePart): void {
    this.nav.close(part);
  }

  ok(): void {
    // Both this test and the template compare by identity: `selected` has to be one of the very
    // objects in `parts`, as an equal copy is neither marked nor accepted. A part that the search
    // has hidden is refused as well.
    if (this.selected && this.shown.includes(this.selected)) this.nav.close(this.selected);
    else this.dialogs.alert('请选择问题');
  }
}
