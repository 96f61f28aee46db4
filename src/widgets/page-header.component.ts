import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Navigator } from '@app/core/navigator';
import '@app/theme/icons';
import { CloseOnBack } from './dialog/close-on-back.directive';

/**
 * The bar at the top of a page. Its content becomes the buttons at the end; `startButtons` go beside the arrow,
 * `titleContent` replaces the title (a `<button titleChoice>`, where the page can go over to something else),
 * `belowTitle` follows under it (a search bar, tabs). A long title takes two lines where no buttons follow it; what
 * still finds no room is its beginning, since the storey, the room or the month stands at the end.
 */
@Component({
  selector: 'page-header',
  imports: [CloseOnBack, IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          @if (hasBack) {
            <ion-button aria-label="返回" (click)="goBack()" (closeOnBack)="goBack()">
              <ion-icon slot="icon-only" name="qv-arrow-left"></ion-icon>
            </ion-button>
          }
          <ng-content select="[startButtons]"></ng-content>
        </ion-buttons>
        <ion-title>
          <ng-content select="[titleContent]">
            <div class="long-title">
              <bdi>{{ title }}</bdi>
            </div>
          </ng-content>
        </ion-title>
        <ion-buttons slot="end"><ng-content></ng-content></ion-buttons>
      </ion-toolbar>
      <ng-content select="[belowTitle]"></ng-content>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    /* The title stands in the middle of the screen, and gives way where the buttons on one side need more. */
    ion-title {
      position: static;
      padding-inline: 4px;
    }
    ion-toolbar::part(content) {
      flex: 0 1 auto;
    }
    ion-buttons {
      flex: 1 0 10px;
      min-width: max-content;
    }
    /* Has a margin of 10 px. */
    [slot='end'] {
      flex-basis: 0;
      justify-content: flex-end;
    }
    ion-toolbar:not(:has([slot='end'] > *)) .long-title {
      display: flex;
      align-items: flex-end;
      justify-content: center;
      max-height: 40px;
      direction: ltr;
      white-space: normal;

      bdi {
        position: relative;
        padding-inline: 14px;
        line-height: 20px;
        text-wrap: pretty;
      }
      /* Has a height only when there are more than two lines. */
      bdi::before {
        content: '…';
        position: absolute;
        bottom: 20px;
        left: 0;
        height: clamp(0px, (100% - 40px) * 20, 20px);
        overflow: hidden;
      }
    }
  `,
  // Without this the browser shows the title a second time, as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class PageHeader {
  @Input() title = '';
  /** False on the first page of a tab. */
  @Input() hasBack = true;
  /** Takes the place of closing the page. */
  @Output() readonly back = new EventEmitter<void>();

  private readonly navigator = inject(Navigator);

  goBack(): void {
    if (this.back.observed) this.back.emit();
    else this.navigator.close();
  }
}
