/*
 * Joins the shapes of a project's drawing with the photos waiting on the device and lets a tapped
 * point add to them. The group string made by groupOf ties a photo to its point: it decides which
 * points are marked, is stored with new photos and selects what the gallery lists. Markers are
 * read anew on each entry and after an offline refresh, while a successful capture marks its point
 * at once without a reload.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { concatMap, forkJoin, map, toArray, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { WHOLE_DRAWING } from '@app/map/raster/drawing-plane';
import type { MapRecord } from '@app/map/record/map-record.model';
import { MapViewComponent } from '@app/map/record/map-view.component';
import { markFiles } from '@app/map/record/mark-files';
import { PhotoService } from '@app/media/capture/photo.service';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { CANCELLED } from '@app/platform/files/choose-files';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import { withCameraIcon } from './camera-icon';
import type { PointPhoto, ProgressModule } from './progress-module';

/**
 * The geometry is still GeoJSON text here; onFilter parses it.
 */
type CameraPoint = MapRecord & { geometry: string };

/** A project's drawing, on which each camera point takes photos that wait for the project's upload. */
@Component({
  selector: 'map-photo',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapViewComponent, PageHeader],
  template: `
    <page-header [title]="project.name">
      <ion-button startButtons aria-label="关闭" (click)="backToTab()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <map-view
        [switch]="true"
        [pic]="pic"
        [markers]="markers.value"
        (onFilter)="onFilter($event)"
        (onSelected)="onSelected($event)"
        (onPicLoad)="$event.target.fitBounds(wholeDrawing)"
      />
      @if (markers.isEmpty) {
        <load-state class="floating" [of]="markers" empty="这张图纸上没有拍照点位" icon="qv-camera" />
      }
    </ion-content>
  `,
})
export default class MapPhotoPage {
  project!: { id: string; name: string };
  local!: ProgressModule;
  /** The drawing's address. */
  pic!: string;

  /**
   * The template can read only members of the class, so the imported constant is repeated as a
   * field.
   */
  readonly wholeDrawing = WHOLE_DRAWING;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly photos = inject(PhotoService);

  readonly markers = loader(
    () =>
      forkJoin([this.local.drawings.findAll(), this.local.files.findAll()]).pipe(
        map(([shapes, photos]): CameraPoint[] => {
          // One set of the groups that have photos spares a search through all photos for each
          // point.
          const groups = new Set(photos.map(({ group }) => group));
          return shapes
            .filter(({ geometry }) => geometry.includes('camera'))
            .map((shape) => ({ ...shape, file: groups.has(this.groupOf(shape)) }));
        }),
      ),
    [],
  );

  constructor() {
    listen('offline:refresh', () => this.markers.reload());
  }

  /** Photos may have been deleted in the meantime. */
  ionViewWillEnter(): void {
    // Ionic calls this on the first entry as well as on a return, so it also does the initial
    // load, when project and local have been set.
    this.markers.reload();
  }

  onFilter(point: MapRecord): void {
    // Writes the parsed shape onto the record itself. The cast holds because the markers handed to
    // the map are camera points; text that is not valid JSON would throw here.
    point.geoData = withCameraIcon(JSON.parse((point as CameraPoint).geometry));
  }

  onSelected(point: MapRecord | null): void {
    // A null point means that nothing is selected, so there is nothing to offer.
    if (!point) return;
    const group = this.groupOf(point);
    // Returns a function instead of starting the capture, so that building the list of choices has
    // no effect. The chosen value is run once the dialog answers.
    const take = (source: number) => () => this.takePhotos(point, group, source);
    const choices = [
      { text: '拍照', value: take(PhotoSource.Camera) },
      { text: '从相册选择', value: take(PhotoSource.Album) },
      { text: '待上传照片', value: () => this.showPhotos(group) },
    ];
    this.dialogs.choose(choices).subscribe((act) => act());
  }

  /** Completes when every photo is stored. */
  addPhoto(group: string, sourceType: number): Observable<FileRecord> {
    const { files } = this.local;
    // Fixed once per call, so photos taken together share group and day. The day has no leading
    // zeros, as in "2024-11-9", and the gallery uses this text as its heading.
    const record = { group, des: dayjs().format('YYYY-M-D') };
    // The record is spread last, so its group and day win over fields of the same name in the
    // photo.
    const stored = (photo: FileRecord) => files.addOrUpdate<FileRecord & PointPhoto>({ ...photo, ...record });
    // Stores one photo after another in the order of arrival; concatMap begins the next when the
    // previous one is stored.
    return this.photos.getPhoto({ table: files.table, record }, sourceType).pipe(concatMap(stored));
  }

  backToTab(): void {
    this.nav.popTo(0);
  }

  private takePhotos(point: MapRecord, group: string, source: number): void {
    // Gathers the photos into one emission at completion, so that several photos from the album
    // give a single message. After a failure the point is not marked here.
    this.addPhoto(group, source)
      .pipe(toArray())
      .subscribe({
        next: () => {
          markFiles(point.tag);
          this.dialogs.toast('照片添加成功', 2000);
        },
        error: (failure) => {
          // Backing out of the camera or album arrives as an error, but calls for neither a log
          // entry nor a message.
          if (failure === CANCELLED) return;
          Velmor.error()(failure);
          this.dialogs.toast(failureText(failure, '照片添加失败'));
        },
      });
  }

  private showPhotos(group: string): void {
    this.nav.push(() => import('./photo-gallery.page'), { local: this.local, group });
  }

  private groupOf({ id }: { id: string }): string {
    // Joins the first 15 characters of the project id to the point id: project
    // "0123456789abcdefgh" and point "7" give "0123456789abcde-7". Photos already stored carry
    // this key, so another format would separate them from their points.
    return `${this.project.id.slice(0, 15)}-${id}`;
  }
}
