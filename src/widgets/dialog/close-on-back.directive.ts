import { Directive, ElementRef, EventEmitter, NgZone, Output, inject } from '@angular/core';
import type { BackButtonEvent } from '@ionic/core';
import { isOnTop } from '@app/core/ionic/overlays';

/** Above the pages, so that a panel closes before its page. Of several, the one that came last closes. */
const PRIORITY = 200;

/**
 * `<div (closeOnBack)="close()">` on a panel that lies over its page: the phone's back button closes it. The arrow of a
 * page's header has it too, so that both do the same.
 */
@Directive({ selector: '[closeOnBack]', host: { '(document:ionBackButton)': 'onBackButton($any($event))' } })
export class CloseOnBack {
  @Output() readonly closeOnBack = new EventEmitter<void>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  onBackButton({ detail }: BackButtonEvent): void {
    if (!isOnTop(this.host)) return;
    detail.register(PRIORITY, () => this.zone.run(() => this.closeOnBack.emit()));
  }
}
