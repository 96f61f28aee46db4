import { firstValueFrom, forkJoin, map, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { projectOf } from '@app/api/region-ids';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { RegionType, type Project, type SceneRecord } from '@app/api/v2/organisation/region.model';
import { LocalFiles } from '@app/core/local/local-files';
import { fetchDrawings } from '@app/core/local/models/drawings/fetch-drawings';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { projectGroup } from '@app/map/home/project-shapes';
import type { ProgressModule } from '../photos/progress-module';

export const SCENE = 'scene';
/** The regions whose drawings show a whole site. */
export const DRAWN_REGIONS = RegionType.Project | RegionType.Stage;

/** The group of the photos of a report, or of a point on a drawing. */
export const photoGroup = (projectId: string, id: string) => `${projectOf(projectId)}-${id}`;

/** A project's drawings with their camera points, and the reports and photos that wait for its upload. */
export class LocalScene extends LocalBizModule {
  /** The reports that the server took in this module's upload. */
  sent: SceneRecord[] = [];

  readonly localSceneList = this.recorded<SceneRecord>(`scene_list_${this.regionId}`, (rows) =>
    this.api.regions.realScenePut(this.enterpriseId, this.regionId, rows).pipe(tap(() => this.sent.push(...rows))),
  );
  readonly epcUp = this.recordedFiles(`scene_epc_${this.regionId}_up`);

  /** The table of all packages' drawings: they share their files, so none goes with a package. */
  readonly filesdownload = new LocalFiles(this.api, this.enterpriseId);
  /** The drawings of the project and its stages. */
  readonly epcdown = this.table<RegionDrawing>({
    table: `scene_drawings_${this.regionId}`,
    request: (options) => this.api.regions.darwings(this.enterpriseId, this.regionId, DRAWN_REGIONS, null, options),
    callback: (rows, queue) => fetchDrawings(this.filesdownload, rows, queue),
  });
  readonly projectEx = this.table<Project>({
    table: `scene_project_${this.regionId}`,
    request: () => this.api.regions.projectsGet(this.enterpriseId, this.regionId).pipe(map((project) => [project])),
  });
  private readonly shapes = this.table<DrawingGeometry>({
    table: `scene_shapes_${this.regionId}`,
    request: () => this.api.drawings.query(Drawing.All, projectGroup(this.regionId)),
  });
  private readonly downloaded = [this.epcdown, this.projectEx, this.shapes];

  constructor(api: Api, enterpriseId: string, projectId: string) {
    super(api, enterpriseId, projectId, SCENE);
  }

  override getDownloadTasks(): Task[] {
    return this.downloaded.map((table) => table.download());
  }

  override async clear(): Promise<void> {
    await super.clear();
    for (const table of this.downloaded) await firstValueFrom<unknown>(table.removeAll());
  }

  /** The photos of the points on the drawings have no record. */
  protected override goesAlone(): Observable<(file: FileRecord) => boolean> {
    return forkJoin([this.shapes.findAll(), this.epcUp.findAll()]).pipe(
      map(([shapes, others]) => {
        const groups = new Set(shapes.map(({ id }) => photoGroup(this.regionId, id ?? '')));
        const ids = new Set(others.map(({ id }) => id));
        return ({ id, group }) => groups.has(group) || ids.has(id);
      }),
    );
  }

  /** What the photo pages need for one of the drawings. */
  onDrawing(drawingId: string): ProgressModule {
    const { api, files, epcUp } = this;
    const shapes = this.shapes
      .findAll(({ uniqueId }) => uniqueId === drawingId)
      .pipe(map((rows) => rows.flatMap(({ id, geometry }) => (id && geometry ? [{ id, geometry }] : []))));
    return { api, files, epcUp, drawings: { findAll: () => shapes } };
  }
}
