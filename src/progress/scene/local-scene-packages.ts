/*
 * Keeps one local package per project under construction and announces its reports after an
 * upload. The base class drives listing and uploading; this one supplies the entries, their names
 * and the `LocalScene` that holds a package's data, and wraps the upload's callback to send the
 * notices.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region, type SceneRecord } from '@app/api/v2/organisation/region.model';
import { LocalTaskPackages, type ListedPackage, type PackageName } from '@app/core/local/packages/local-task-packages';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { today } from '@app/widgets/dates/date-range';
import { LocalScene, SCENE } from './local-scene';

type SceneProject = Pick<Region, 'id' | 'name' | 'tags'>;
export type ScenePackage = ListedPackage<SceneProject>;

/** The projects on which progress is reported, a package each. */
export class LocalScenePackages extends LocalTaskPackages<LocalScene, SceneProject> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, SCENE);
  }

  /** Tells of the reports once the server has them; the city's own site is told nothing. */
  override upload(
    project: unknown,
    region: PackageRegion,
    done: (module: LocalScene) => void,
    fail: (error?: unknown) => void,
  ): void {
    // Runs only on success, when `sent` holds the reports the server accepted. `done` doesn't wait
    // for the notice, and a failed notice goes to the error handler without turning the upload
    // into a failure. The cast requires a region that carries the `entry` of this list.
    const notify = (module: LocalScene) => {
      const data = module.sent.map((report) => noticeOf((region as ScenePackage).entry, report));
      if (this.enterpriseId !== settings.city)
        this.api.sourceExtension.sendWarningMessage({ data }, { appends: true }).subscribe({ error: Velmor.error() });
      done(module);
    };
    super.upload(project, region, notify, fail);
  }

  /**
   * Cuts each region down to the three fields that naming a package and writing its notice
   * require.
   */
  protected queryEntries(): Observable<SceneProject[]> {
    return listOf(
      this.api.regions.query(this.enterpriseId, '', RegionType.Project, '', ProjectStatus.UnderConstruction),
    ).pipe(map((projects) => projects.map(({ id, name, tags }) => ({ id, name, tags }))));
  }

  protected nameOf({ id, name }: SceneProject): PackageName {
    return { regionId: id, name };
  }

  protected open(projectId: string): LocalScene {
    return new LocalScene(this.api, this.enterpriseId, projectId);
  }
}

/**
 * The project's `tags` serve as the notice's `projectId`; an empty value becomes `undefined`,
 * which JSON leaves out. The time in the text is the day of sending, not the report's own date,
 * and a missing phase or description leaves a blank instead of the word undefined.
 */
function noticeOf({ name, tags }: SceneProject, { phaseName, progressDescription }: SceneRecord) {
  return {
    messageType: 4,
    title: '形象进度',
    projectId: tags || undefined,
    level: 3,
    content: `${name}形象进度已上报，上报时间：${today()}，施工阶段：${phaseName ?? ''}，形象进度情况：${progressDescription ?? ''}，请知悉！`,
    isReceiverAll: 0,
  };
}
