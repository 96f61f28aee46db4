import { Directive, ElementRef, Input, inject, type OnDestroy, type OnInit } from '@angular/core';
import { keepPlace } from '../markers/keep-place';
import { ElementCacheService } from './element-cache.service';

/** Lets a map take this element by its key, as a marker's icon or as the content of a popup. */
@Directive({ selector: '[mapRef]' })
export class MapRefDirective implements OnInit, OnDestroy {
  @Input({ required: true }) mapRef!: string;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly elements = inject(ElementCacheService);
  private key = '';
  private leavePlace?: () => void;

  ngOnInit(): void {
    this.key = this.mapRef;
    this.leavePlace = keepPlace(this.element);
    this.elements.setEl(this.key, this.element);
  }

  ngOnDestroy(): void {
    this.leavePlace?.();
    // Another element may have taken the key meanwhile.
    if (this.elements.getEl(this.key) === this.element) this.elements.removeEL(this.key);
  }
}
