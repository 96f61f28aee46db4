import { Directive, ElementRef, HostListener, ViewChild } from '@angular/core';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import type { PointMarker } from '../points/point-marker.model';

/** Finds markers by their number, typed on the app's keyboard. The template names its `#bar` and its keyboard's `#band`. */
@Directive()
export abstract class MarkerSearch {
  abstract markers: PointMarker[];
  keyValue = '';
  showKey = false;

  @ViewChild('bar') private readonly bar?: ElementRef<HTMLElement>;
  @ViewChild('band') protected readonly band?: ElementRef<HTMLElement>;

  private last?: { markers: PointMarker[]; keyValue: string; found: PointMarker[] };

  /** Shows or hides the keyboard. */
  openLayer(): void {
    this.showKey = !this.showKey;
  }

  onKey(key: string | null): void {
    if (key === null || key === 'hide' || key === 'next') this.showKey = false;
    else this.keyValue = typeKey(this.keyValue, key);
  }

  filterMarker(): PointMarker[] {
    const { markers, keyValue } = this;
    if (!keyValue) return markers;
    if (this.last?.markers !== markers || this.last.keyValue !== keyValue)
      this.last = { markers, keyValue, found: markers.filter(({ tag }) => tag.text?.includes(keyValue)) };
    return this.last.found;
  }

  @HostListener('document:pointerdown', ['$event'])
  protected touched({ target }: Event): void {
    if (![this.bar, this.band].some((part) => part?.nativeElement.contains(target as Node))) this.showKey = false;
  }
}
