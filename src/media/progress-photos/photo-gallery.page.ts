/*
 * Lists the photos of one group that a local table holds, followed by those handed in as `imgs`,
 * under headings taken from their `des`. On opening it picks the table, reads it and builds the
 * albums; the same table goes to `play-photo` with each album.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { FileRecord } from '@app/api/v2/file.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { FilesModule } from '../files/files-module';
import { PlayPhotoComponent } from './play-photo.component';
import type { PointPhoto, ProgressModule } from './progress-module';

interface Album {
  /**
   * The `des` that its photos share, shown as the heading. It is unique among the albums, as the
   * template's `track` needs.
   */
  key: string;
  photos: FileRecord[];
}

/** The photos of a camera point that wait for the upload, by the day on which they were added. */
@Component({
  selector: 'photo-gallery',
  imports: [EmptyState, IonButton, IonContent, IonIcon, PageHeader, PlayPhotoComponent],
  template: `
    <page-header title="待上传照片">
      <ion-button aria-label="关闭" (click)="backToTab()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content>
      @for (album of source; track album.key) {
        <div class="sub-title">{{ album.key }}</div>
        <play-photo [source]="album.photos" [local]="module" />
      } @empty {
        <empty-state text="暂无照片" icon="qv-picture" />
      }
    </ion-content>
  `,
})
export default class PhotoGalleryPage implements OnInit {
  /**
   * With `isEpc` set, its `epcUp` must be there.
   */
  local!: ProgressModule;
  group!: string;
  /** Shows the photos that go another way. */
  isEpc = false;
  /** Further photos, after the waiting ones. */
  imgs: FileRecord[] = [];

  /**
   * Empty until the table has been read, so the text for no photos stands there meanwhile.
   */
  source: Album[] = [];
  /** The table with the photos that are shown. */
  module!: FilesModule;

  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    const { local, isEpc, group } = this;
    this.module = isEpc ? { files: local.epcUp!, api: local.api } : local;
    this.module.files
      .findAll((photo) => photo.group === group)
      .subscribe({
        // Built anew from the result, never added to. A photo from `imgs` joins an album that
        // already has its `des`.
        next: (photos) => (this.source = albumsOf([...photos, ...this.imgs])),
        error: Velmor.error(),
      });
  }

  backToTab(): void {
    this.nav.popTo(0);
  }
}

/**
 * A Map keeps the order of insertion, so albums stand in the order of their first photos: `des`
 * values x, y, x give x with two photos, then y with one.
 */
function albumsOf(photos: (FileRecord & PointPhoto)[]): Album[] {
  const albums = new Map<string, FileRecord[]>();
  for (const photo of photos) {
    // Photos without a `des` share one album with an empty heading.
    const key = photo.des ?? '';
    albums.set(key, [...(albums.get(key) ?? []), photo]);
  }
  return [...albums].map(([key, photos]) => ({ key, photos }));
}
