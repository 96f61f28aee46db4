/*
 * Shows the pictures handed to it as a column of cards, or an empty state when there are none. On
 * init each url is turned into an address for display, while a tap passes the original entries and
 * the tapped index to the viewer.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PhotoService } from '@app/media/capture/photo.service';
import { displayAddress } from '@app/media/files/display-address';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Pictures one below the other; a tap opens the viewer on all of them. */
@Component({
  selector: 'image-list',
  imports: [EmptyState, IonContent, PageHeader],
  template: `
    <page-header title="现场照片" />
    <ion-content>
      @for (image of imagesList; track $index) {
        <div class="card">
          <button (click)="play($index)">
            <img loading="lazy" [src]="addresses[$index]" [attr.data-original]="addresses[$index]" [alt]="image.alt" />
          </button>
        </div>
      } @empty {
        <empty-state text="暂无照片" icon="qv-picture" />
      }
    </ion-content>
  `,
  styles: `
    button,
    img {
      display: block;
      width: 100%;
    }
    img {
      aspect-ratio: 4 / 3;
      object-fit: cover;
    }
  `,
})
export default class ImageListPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, which reads it once.
   */
  imagesList: { url: string; alt: string }[] = [];

  /**
   * Matched to `imagesList` by index, so a list that is replaced or reordered after init would
   * show the wrong pictures.
   */
  protected addresses: string[] = [];
  private readonly photos = inject(PhotoService);

  ngOnInit(): void {
    this.addresses = this.imagesList.map(({ url }) => displayAddress(url));
  }

  play(index = 0): void {
    this.photos.viewPhoto(this.imagesList, false, index);
  }
}
