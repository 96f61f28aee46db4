/*
 * Shows the entries as slides that can be swiped, zoomed and turned. Swiper is built once the
 * frame exists, starts at `index`, and writes each change of slide back to it, so that turning and
 * deleting concern the entry in view. `turns` and `outcomes` run parallel to `entries` by
 * position.
 */
import { Component, ElementRef, NgZone, ViewChild, inject, type AfterViewInit, type OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import Swiper from 'swiper';
import { Zoom } from 'swiper/modules';
import { isVideo, renewed } from '@app/api/stored-file';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import type { ViewerEntry } from './viewer-entry';

/** The full-screen viewer. It answers with the index of the photo that the user wants to delete. */
@Component({
  selector: 'photo-viewer',
  imports: [IonContent, IonIcon],
  templateUrl: './photo-viewer.page.html',
  styleUrl: './photo-viewer.page.css',
})
export default class PhotoViewerPage implements AfterViewInit, OnDestroy {
  entries: ViewerEntry[] = [];
  index = 0;
  isDeletable = false;

  /** By entry: degrees, and what became of the picture. */
  readonly turns: (number | undefined)[] = [];
  readonly outcomes: ('loaded' | 'failed' | undefined)[] = [];

  @ViewChild('frame') private readonly frame!: ElementRef<HTMLElement>;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly zone = inject(NgZone);
  private swiper?: Swiper;

  ngAfterViewInit(): void {
    const frame = this.frame.nativeElement;
    // Swiper's listeners stay outside Angular's zone, so that the many events of a swipe do not
    // each set off change detection.
    this.swiper = this.zone.runOutsideAngular(
      () =>
        new Swiper(frame, {
          modules: [Zoom],
          zoom: { maxRatio: 4 },
          initialSlide: this.index,
          on: {
            slideChange: ({ activeIndex }) => {
              // A video that has been swiped away would otherwise play on unseen.
              frame.querySelectorAll('video').forEach((video) => video.pause());
              // The callback runs outside the zone; without going back in, the view would not
              // learn of the new index.
              this.zone.run(() => (this.index = activeIndex));
            },
          },
        }),
    );
  }

  ngOnDestroy(): void {
    this.swiper?.destroy();
  }

  isVideo(entry: ViewerEntry): boolean {
    // The entry's own mark wins; otherwise the address decides alone, since no file name is known.
    return entry.isVideo || isVideo({ url: entry.url, name: '' });
  }

  retry(index: number): void {
    this.entries[index].url = renewed(this.entries[index].url);
    // The picture counts as neither loaded nor failed again until its next event.
    this.outcomes[index] = undefined;
  }

  show(index: number): void {
    this.swiper?.slideTo(index);
  }

  turn(degrees: number): void {
    this.swiper?.zoom.out();
    // Degrees add up and are not reduced to one circle: 270 and another 90 give 360, not 0.
    this.turns[this.index] = (this.turns[this.index] ?? 0) + degrees;
  }

  /** Its button lies beside those that turn the photo, and nothing brings evidence back. */
  delete(): void {
    this.dialogs
      .confirm('删除后无法恢复，是否删除？', { ok: '删除', isDestructive: true })
      .subscribe(() => this.nav.close(this.index));
  }

  close(): void {
    // Closes without a value, which differs from index 0, the answer for the first photo.
    this.nav.close();
  }
}
