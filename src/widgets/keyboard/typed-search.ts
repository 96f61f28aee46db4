import { Directive, ElementRef, HostListener, ViewChild } from '@angular/core';
import { typeKey } from './keyboard-text';

/** Finds items by a text typed on the app's keyboard. The template names its `#bar` and its keyboard's `#band`. */
@Directive()
export abstract class TypedSearch<Item> {
  abstract markers: Item[];
  keyValue = '';
  showKey = false;

  @ViewChild('bar') private readonly bar?: ElementRef<HTMLElement>;
  @ViewChild('band') protected readonly band?: ElementRef<HTMLElement>;

  private last?: { markers: Item[]; keyValue: string; found: Item[] };

  /** Shows or hides the keyboard. */
  openLayer(): void {
    this.showKey = !this.showKey;
  }

  onKey(key: string | null): void {
    if (key === null || key === 'hide' || key === 'next') this.showKey = false;
    else this.keyValue = typeKey(this.keyValue, key);
  }

  filterMarker(): Item[] {
    const { markers, keyValue } = this;
    if (!keyValue) return markers;
    if (this.last?.markers !== markers || this.last.keyValue !== keyValue)
      this.last = { markers, keyValue, found: markers.filter((marker) => this.textOf(marker)?.includes(keyValue)) };
    return this.last.found;
  }

  /** By which an item is found. */
  protected abstract textOf(item: Item): string | undefined;

  @HostListener('document:pointerdown', ['$event'])
  protected touched({ target }: Event): void {
    if (![this.bar, this.band].some((part) => part?.nativeElement.contains(target as Node))) this.showKey = false;
  }
}
