import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { firstPhoto } from '../files/first-photo';
import { PreloadImageComponent } from '../viewer/preload-image.component';

const THUMBNAIL = { size: 200 };

/** A problem that was found in a check; its photos lie in the group. */
export interface ListedProblem {
  groupId: string;
  targetName: string;
  regionFullName: string;
}

/** The problems of one check item, each with its first photo. */
@Component({
  selector: 'library-files',
  imports: [IonContent, IonIcon, LoadState, PageHeader, PreloadImageComponent],
  template: `
    <page-header [title]="libName" />
    <ion-content>
      <div class="list">
        @for (problem of data; track $index) {
          @let photo = photos.value[$index];
          <div class="row">
            @if (photo || photos.isLoading) {
              <preload-image [width]="64" [src]="photo" />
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
      <load-state [of]="photos" [isEmpty]="!data.length" />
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
  data: ListedProblem[] = [];
  /** The check library. */
  libName = '';

  private readonly api = inject(Api);

  /** The address of each problem's first photo, if it has one. */
  readonly photos = loader(
    () => forkJoin(this.data.map(({ groupId }) => firstPhoto(this.api, groupId, THUMBNAIL))),
    [],
  );

  ngOnInit(): void {
    this.photos.load();
  }
}
