/*
 * Gives access to a downloaded project: its reports, its position on a map and its drawings. The
 * drawings come from the project's local store and are reduced to one row per file before they are
 * shown. Choosing one fetches its picture first and then opens the photo page with a store for
 * that drawing. The page keeps no state of its own beyond the loaded list and hands project and
 * store on to the next page.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Project } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { readLatLng } from '@app/map/coordinates/position-text';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { LocalScene } from './local-scene';

/** A downloaded project that has drawings: on each, the camera points take photos. */
@Component({
  selector: 'scene-project',
  imports: [IonContent, IonIcon, LoadState, PageHeader],
  template: `
    <page-header [title]="project.name" />
    <ion-content>
      <div class="list">
        <button class="row arrow" (click)="goReports()">
          <ion-icon name="qv-building-c" />
          <span class="text">进度记录</span>
        </button>
        <button class="row arrow" (click)="goMap()">
          <ion-icon name="qv-map" />
          <span class="text">
            项目地图
            <small>{{ projectEx?.extend?.address }}</small>
          </span>
        </button>
      </div>
      <div class="sub-title">图纸点位拍照</div>
      <div class="list">
        @for (drawing of drawings.value; track drawing.drawingId) {
          <button class="row arrow" (click)="goDrawing(drawing)">
            <ion-icon name="qv-camera" />
            <span class="text">{{ drawing.name }}</span>
          </button>
        }
      </div>
      <load-state [of]="drawings" empty="暂无图纸" />
    </ion-content>
  `,
})
export default class SceneProjectPage implements OnInit {
  project!: { id: string; name: string };
  /**
   * May be missing, since the project list passes the first row of a table that can be empty. The
   * address then stays blank and the map cannot be opened.
   */
  projectEx?: Project;
  local!: LocalScene;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * The template tracks rows by drawingId, which must therefore be unique; oncePerFile sees to
   * that.
   */
  readonly drawings = loader(() => this.local.epcdown.findAll().pipe(map(oncePerFile)), []);

  ngOnInit(): void {
    // Waits for this hook because the loader needs local, which is set after construction.
    this.drawings.load();
  }

  goReports(): void {
    this.nav.push(() => import('./scene-list.page'), { project: this.project, local: this.local });
  }

  goMap(): void {
    const { id, name } = this.project;
    // The position is stored as text. When no coordinates can be read from it, a message appears
    // and the map page is not opened.
    const latlng = readLatLng(this.projectEx?.extend?.latitudeAndLongitude);
    if (!latlng) return toast('该项目尚未定位');
    // The map gets a single marker, which carries the id and name of the project itself.
    this.nav.push(() => import('../photos/progress-project-map.page'), {
      project: this.project,
      markers: [{ id, name, latlng, show: true }],
    });
  }

  goDrawing({ drawingId }: RegionDrawing): void {
    // The photo page receives this store, the one for the chosen drawing, and not the one of the
    // whole project.
    const local = this.local.onDrawing(drawingId);
    // The page is pushed only when the picture is available, as it needs pic. On failure the user
    // stays here and is told to refresh the package.
    this.local.filesdownload
      .downUniqueFile(drawingId)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (pic) => this.nav.push(() => import('../photos/map-photo.page'), { project: this.project, local, pic }),
        error: Velmor.error(() => toast('图纸未能下载，请联网后刷新离线包')),
      });
  }
}

/** Stages may share a drawing. */
function oncePerFile(links: RegionDrawing[]): RegionDrawing[] {
  // A Map keeps the order in which keys were first added, so a drawing stays where its first link
  // stood, even when later links replace its value.
  const byFile = new Map<string, RegionDrawing>();
  for (const link of links) {
    const known = byFile.get(link.drawingId);
    // Two links to the same drawingId, named 基础 and 主体, become one row named 基础、主体. Apart from the
    // name, the fields are those of the last link.
    byFile.set(link.drawingId, { ...link, name: known ? `${known.name}、${link.name}` : link.name });
  }
  return [...byFile.values()];
}
