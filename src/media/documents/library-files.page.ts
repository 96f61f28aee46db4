import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { fileAddress } from '@app/api/stored-file';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { PreloadImageComponent } from '../viewer/preload-image.component';

/** A problem that was found in a check; its photos lie in the group. */
export interface ProblemPhotos {
  groupId: string;
  targetName: string;
  regionFullName: string;
  /** Set here: the address of the first photo, null without one. */
  url?: string | null;
}

/** The problems of one check item, each with its first photo. */
@Component({
  selector: 'library-files',
  imports: [IonContent, IonIcon, PageHeader, PreloadImageComponent],
  template: `
    <page-header [title]="libName" />
    <ion-content>
      <div class="list">
        @for (problem of data; track $index) {
          <div class="row">
            @if (problem.url !== null) {
              <preload-image [width]="64" [src]="problem.url" />
            } @else {
              <ion-icon name="qv-picture"></ion-icon>
            }
            <span class="text">
              {{ problem.targetName }}
              <small>{{ problem.regionFullName }}</small>
            </span>
          </div>
        }
      </div>
    </ion-content>
  `,
  styles: `
    ion-icon {
      width: 64px;
      color: var(--line-strong);
    }
  `,
})
export default class LibraryFilesPage implements OnInit {
  data: ProblemPhotos[] = [];
  /** The check library. */
  libName = '';

  private readonly api = inject(Api);

  ngOnInit(): void {
    for (const problem of this.data)
      this.api.files.query(problem.groupId).subscribe({
        next: ([photo]) =>
          (problem.url = photo
            ? UrlEncryption.encryption(fileAddress(Velmor.nApi, photo.uniqueId, { size: 200 }))
            : null),
        error: Velmor.error(),
      });
  }
}
