/*
 * Lists the faces of a building's outline, each with one item for the photos before the works and
 * one for those after. A new `regionId` loads the outline and makes new face cards from it. The
 * items load their own photos and report a time back through `update`, which writes the latest day
 * into the card they belong to.
 */
import { Component, inject, Input, type OnChanges } from '@angular/core';
import dayjs from 'dayjs';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Drawing } from '@app/api/v2/files/drawing.model';
import { FacePhotos } from '@app/api/v2/progress/progress.model';
import { readFeature } from '@app/map/home/project-shapes';
import { outlineFaces } from '@app/map/site/outline-faces';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { JxdeBuildingImagesItemComponent } from './jxde-building-images-item.component';

interface FaceCard {
  seq: number;
  name: string;
  /** The day of its newest photo. */
  last?: string;
}

/** The faces of a building, each with its photos from before and after the works. */
@Component({
  selector: 'jxde-building-images-component',
  imports: [JxdeBuildingImagesItemComponent, LoadState],
  template: `
    <div class="faces">
      @for (face of faces.value; track face) {
        <section>
          <b>{{ face.name }}</b>
          <div class="kinds">
            @for (kind of kinds; track kind.flags) {
              <jxde-building-images-item
                [title]="kind.title"
                [flags]="kind.flags"
                [regionId]="shownId"
                [face]="face.seq"
                (update)="update(face, $event)"
              />
            }
          </div>
          <small>最后更新于：{{ face.last ?? '----.--.--' }}</small>
        </section>
      }
    </div>
    <load-state [of]="faces" empty="该楼栋尚未设置轮廓" />
  `,
  styles: `
    .faces {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: 6px;
      padding: 6px;
    }
    section {
      padding: 8px 4px;
      border-radius: var(--radius);
      background: var(--surface);
      text-align: center;
    }
    .kinds {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: 4px;
      margin-block: 8px;
    }
    small {
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
})
export class JxdeBuildingImagesComponent implements OnChanges {
  @Input() regionId?: string;

  /**
   * The last region that was really given. It stays when `regionId` becomes empty, so the faces on
   * screen keep the id they were loaded for.
   */
  protected shownId = '';
  protected readonly kinds = [
    { title: '原始照片', flags: FacePhotos.Original },
    { title: '完工照片', flags: FacePhotos.Completed },
  ];

  private readonly api = inject(Api);

  /**
   * A building without a drawing passes the missing record on to `outlineFaces` instead of reading
   * it. Adding '' turns the number into text: face 3 is named '3', or '3(临街)' on the street.
   */
  readonly faces = loader<FaceCard[]>(
    () =>
      this.api.drawings.get(this.shownId, Drawing.World).pipe(
        map((record) => outlineFaces(record && readFeature(record))),
        map((faces) => faces.map(({ seq, isOnStreet }) => ({ seq, name: seq + (isOnStreet ? '(临街)' : '') }))),
      ),
    [],
  );

  ngOnChanges(): void {
    if (!this.regionId) return;
    // Must be set before `load`, which reads it for the request.
    this.shownId = this.regionId;
    this.faces.load();
  }

  update(face: FaceCard, time?: string | Date): void {
    // `dayjs(undefined)` is the current time and valid, so a missing time has to be caught first
    // or the face would seem updated today.
    if (!time || !dayjs(time).isValid()) return;
    const day = dayjs(time).format('YYYY.MM.DD');
    // Both items of a face report in either order, and the later day wins. Zero-padded days
    // compare correctly as text: month '09' sorts before '10', which '9' would not. The card is
    // changed in place because the template tracks it by identity; a new object would rebuild its
    // items and load their photos again.
    if (day > (face.last ?? '')) face.last = day;
  }
}
