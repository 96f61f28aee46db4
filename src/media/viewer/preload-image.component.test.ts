/*
 * Checks that a thumbnail whose picture has failed asks for it again, once after a tap and once
 * after a network event. The image's error is dispatched by hand, and the address is read from the
 * rendered element before and after.
 */
import { TestBed } from '@angular/core/testing';
import type { NetworkService } from '@app/core/connection/network-service';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PreloadImageComponent } from './preload-image.component';

it.each([
  ['a tap', (thumbnail: HTMLElement) => thumbnail.click()],
  ['the network', () => Velmor.events.emit('network:changed', {} as NetworkService)],
])('tries a failed picture again after %s, at a fresh address', (_, act) => {
  vi.useFakeTimers({ now: new Date('2026-06-01T08:00:00') });
  new VelmorEvent();
  const fixture = TestBed.createComponent(PreloadImageComponent);
  const thumbnail: HTMLElement = fixture.nativeElement;
  const address = () => {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    return thumbnail.querySelector('img')?.src;
  };
  fixture.componentRef.setInput('src', 'https://files.example/api/v2/files/7/thumb?size=200');
  const first = address();
  thumbnail.querySelector('img')!.dispatchEvent(new Event('error'));
  // A failed thumbnail has no image element at all, hence no address, only the text.
  expect([address(), thumbnail.textContent?.trim()]).toEqual([undefined, '加载失败']);

  vi.setSystemTime('2026-06-01T10:00:00');
  act(thumbnail);
  // The query that was there stays, and the addition follows it with an ampersand.
  expect(address()).toMatch(/7\/thumb\?size=200&qd=/);
  expect(address()).not.toBe(first);
  vi.useRealTimers();
});
