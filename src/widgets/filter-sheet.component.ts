import { Component, EventEmitter, HostListener, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/** A panel of filters that slides in over its page from the right. Stands in the template beside `ion-content`. */
@Component({
  selector: 'filter-sheet',
  imports: [IonButton],
  template: `
    @if (open) {
      <div class="backdrop" animate.enter="fading-in" animate.leave="fading-out" (click)="close()"></div>
      <section role="dialog" animate.enter="sliding-in" animate.leave="sliding-out" [attr.aria-label]="title">
        <h2>{{ title }}</h2>
        <div class="filters"><ng-content></ng-content></div>
        <footer class="bottom-bar">
          <ion-button fill="outline" (click)="reset.emit()">重置</ion-button>
          <ion-button color="secondary" (click)="close(); confirm.emit()">确定</ion-button>
        </footer>
      </section>
    }
  `,
  styleUrl: './filter-sheet.component.css',
})
export class FilterSheet {
  @Input() title = '筛选';
  @Input() open = false;
  @Output() readonly openChange = new EventEmitter<boolean>();
  @Output() readonly reset = new EventEmitter<void>();
  @Output() readonly confirm = new EventEmitter<void>();

  close(): void {
    this.open = false;
    this.openChange.emit(false);
  }

  /** The phone's back button closes the panel first: the page behind it has priority 101. */
  @HostListener('document:ionBackButton', ['$event'])
  onBackButton(event: Event): void {
    if (this.open) (event as BackButtonEvent).detail.register(102, () => this.close());
  }
}

type BackButtonEvent = CustomEvent<{ register(priority: number, handler: () => void): void }>;
