import { Component, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';

/** The search field above a list. It filters nothing: the page takes the text from one of the two outputs. */
@Component({
  selector: 'velmor-searchbar',
  imports: [FormsModule, IonIcon],
  template: `
    <div class="search-bar">
      <ion-icon name="qv-search"></ion-icon>
      <input
        type="text"
        enterkeyhint="search"
        [placeholder]="placeholder"
        aria-label="搜索"
        [(ngModel)]="search"
        (ngModelChange)="change()"
      />
      <button type="button" aria-label="清除" (click)="cancelS()">
        @if (search) {
          <ion-icon name="ios-close-circle"></ion-icon>
        }
      </button>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class VelmorSearchbarComponent {
  search = '';
  @Input() placeholder = '搜索';
  @Output() readonly outPut = new EventEmitter<string>();
  @Output() readonly changed = new EventEmitter<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Below a page's title it searches the whole page, whose first hits shall be in sight. */
  change(): void {
    this.outPut.emit(this.search);
    this.changed.emit(this.search);
    const page = this.host.closest('page-header')?.parentElement;
    void page?.querySelector('ion-content')?.scrollToTop?.();
    // A table scrolls by itself.
    page?.querySelector('.ion-content-scroll-host')?.scrollTo({ top: 0 });
  }

  cancelS(): void {
    this.search = '';
    this.change();
  }
}
