/*
 * Lists one group's waiting photos, followed by any the opener passed in, as one album per day. On
 * init the page picks the table to read and only then loads, because the loader reads it through
 * module. The same module goes to the photo strips, so they work on the table that was listed.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Navigator } from '@app/core/navigator';
import type { FilesModule } from '@app/media/files/files-module';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { PlayPhotoComponent } from './play-photo.component';
import type { PointPhoto, ProgressModule } from './progress-module';

interface Album {
  key: string;
  photos: FileRecord[];
}

/** The photos of a camera point that wait for the upload, by the day on which they were added. */
@Component({
  selector: 'photo-gallery',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, PlayPhotoComponent],
  template: `
    <page-header title="待上传照片">
      <ion-button startButtons aria-label="关闭" (click)="backToTab()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content>
      @for (album of source.value; track album.key) {
        <div class="sub-title">{{ album.key }}</div>
        <play-photo [source]="album.photos" [local]="module" />
      }
      <load-state [of]="source" empty="暂无照片" icon="qv-picture" />
    </ion-content>
  `,
})
export default class PhotoGalleryPage implements OnInit {
  local!: ProgressModule;
  group!: string;
  /** Shows the photos that go another way. */
  isEpc = false;
  /** Further photos, after the waiting ones. */
  imgs: FileRecord[] = [];

  /** The table with the photos that are shown. */
  module!: FilesModule;

  private readonly nav = inject(Navigator);

  /**
   * The function runs at each load, not at construction, so it sees the module and inputs as they
   * are then.
   */
  readonly source = loader(
    () =>
      this.module.files
        .findAll(({ group }) => group === this.group)
        .pipe(map((photos) => albumsOf([...photos, ...this.imgs]))),
    [],
  );

  constructor() {
    // After an upload there is nothing left to delete here.
    listen('offline:refresh', () => this.source.reload());
  }

  ngOnInit(): void {
    const { local, isEpc } = this;
    // With isEpc set, the other table stands in for the usual files while the api stays the same.
    // The opener must then supply epcUp, which is optional in the type.
    this.module = isEpc ? { files: local.epcUp!, api: local.api } : local;
    this.source.load();
  }

  backToTab(): void {
    this.nav.popTo(0);
  }
}

/**
 * A Map keeps insertion order, so albums follow the first photo of each day: days 3, 4, 3 give
 * album 3 with two photos, then album 4 with one.
 */
function albumsOf(photos: (FileRecord & PointPhoto)[]): Album[] {
  const albums = new Map<string, FileRecord[]>();
  for (const photo of photos) {
    // Photos without a day share one album with a blank heading.
    const key = photo.des ?? '';
    albums.set(key, [...(albums.get(key) ?? []), photo]);
  }
  return [...albums].map(([key, photos]) => ({ key, photos }));
}
