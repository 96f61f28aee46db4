import {
  EMPTY,
  catchError,
  concat,
  concatMap,
  defer,
  forkJoin,
  ignoreElements,
  map,
  of,
  throwError,
  type Observable,
} from 'rxjs';
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '../../velmor';
import { LocalTable } from '../local-table';
import { missingFiles } from '../models/drawings/fetch-drawings';
import type { LocalBizModule } from '../modules/local-biz-module';
import type { Filter } from '../storage/local-file-store';
import { TaskQueue, type Task, type TaskProgress } from '../task-queue';
import { listOf } from '../transfer/download-table';
import { mergePackages } from './merge-packages';
import { REMOVED, type BusinessChoice, type PackageProject, type PackageRegion } from './package.model';

/**
 * The region packages of one business: those on the phone, in a table of projects, and those that the server offers.
 * The table holds the packages of all sites; whoever reads it sees those of its own.
 */
export abstract class LocalPackages<Module extends LocalBizModule = LocalBizModule> extends LocalTable<PackageProject> {
  readonly config: {
    /** Decides by its id whether a project may be listed. */
    regionFilter?: (projectId: string) => unknown;
  };

  /** Why the server has offered nothing at the last query, which ends well all the same. */
  failure?: unknown;

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    readonly model: string,
  ) {
    super(`model_${model}`);
    this.config = { regionFilter: Velmor.config.get('biz:region:filter') };
  }

  /** The business's module for a region. */
  abstract getItem(regionId: string, region?: PackageRegion): Module;

  /** What the user chooses from before a package opens; nothing where the business has one kind of records. */
  getChooser(): BusinessChoice[] | undefined {
    return undefined;
  }

  override filter(test?: Filter<PackageProject> | null): Filter<PackageProject> {
    const site = siteOf(this.enterpriseId);
    return (project, index, projects) => siteOf(project.id) === site && (!test || test(project, index, projects));
  }

  /**
   * Yields the packages on the phone and then, unless the flag is false, once more with the server's behind them. A
   * project that the server no longer lists stays only while something recorded waits in it.
   */
  query(isOnline = true): Observable<PackageProject[]> {
    return this.findAll().pipe(
      concatMap((stored) => {
        this.failure = undefined;
        const local = pinnedFirst(stored).map((project) => ({
          ...project,
          sourceId: 'local',
          children: pinnedFirst(project.children).map((region) => ({
            ...region,
            extends: null,
            projectCompanyName: undefined,
          })),
        }));
        const merged = defer(() => listOf(this.queryServer())).pipe(
          // Without a package on the phone an empty list would read as "no projects".
          catchError((failure) => {
            this.failure = failure;
            return local.length ? EMPTY : throwError(() => failure);
          }),
          concatMap((server) => this.merge(local, server)),
        );
        return concat(of(this.permitted(local)), isOnline ? merged : EMPTY);
      }),
    );
  }

  getDownloadTasks(region: PackageRegion): Task[] {
    return this.getItem(region.id, region).getDownloadTasks();
  }

  /** Downloads a package, again or for the first time; begins at once. `done` is told what it lacks, which fails nothing. */
  reflash(
    region: PackageRegion,
    done: (module: Module, lacks?: string) => void,
    fail?: (error?: unknown) => void,
  ): void {
    const queue = new TaskQueue();
    queue.append(this.getDownloadTasks(region));
    concat(this.markPartial(region, true), queue.create(), this.markPartial(region)).subscribe({
      next: this.showProgress(region),
      error: (error) => {
        region.extends = null;
        fail?.(error);
      },
      complete: () => {
        region.extends = null;
        done(this.getItem(region.id, region), missingFiles(queue));
      },
    });
  }

  /** Downloads a package of the shown list and records it among those on the phone; begins at once. */
  download(
    list: PackageProject[],
    region: PackageRegion,
    done: (lacks?: string) => void,
    fail: (error?: unknown) => void,
  ): void {
    const record = (lacks?: string) =>
      this.record(list, region).subscribe({ error: fail, complete: () => done(lacks) });
    this.reflash(region, (_, lacks) => record(lacks), fail);
  }

  /** Sends what was recorded in a package; begins at once. `done` then removes it: `module.clearBatchs('sent')`. */
  upload(
    _project: unknown,
    region: PackageRegion,
    done: (module: Module) => void,
    fail: (error?: unknown) => void,
  ): void {
    this.getItem(region.id, region).upload(
      this.showProgress(region),
      (module) => {
        region.extends = null;
        done(module);
      },
      (error) => {
        region.extends = null;
        fail(error);
      },
    );
  }

  /** Whether recorded data waits for its upload in any package. */
  hasOffline(): Observable<boolean> {
    return this.findAll().pipe(concatMap((projects) => this.ofAny(projects, (module) => module.hasOffline())));
  }

  hasOfflineAndStash(): Observable<boolean> {
    return this.findAll().pipe(concatMap((projects) => this.ofAny(projects, (module) => module.hasOfflineAndStash())));
  }

  /** What the lists show of a package on the phone. One that cannot be read may hold records, too. */
  marksOf(module: Module): Observable<Pick<PackageRegion, 'offline' | 'refusal'>> {
    return forkJoin({ offline: module.hasRecords(), refusal: module.whyRefused() }).pipe(
      catchError(() => of({ offline: true })),
    );
  }

  /**
   * Deletes a package with everything that this business recorded in it; fails when something of it could not be
   * deleted, or when the server may have a part that it would keep. `isOver` tells that it has deleted that itself. Yields
   * whether the package is gone: it stays for another business that has records there.
   */
  clearItem(regionId: string, isOver = false): Observable<boolean> {
    const without = ({ children, ...project }: PackageProject) => ({
      ...project,
      children: children.filter(({ id }) => id !== regionId),
    });
    const module = this.getItem(regionId);
    return defer(async () => isOver || module.checkDeletion()).pipe(
      concatMap(() => module.clear()),
      concatMap(() => module.isNeededByOthers()),
      concatMap((isNeeded) => {
        if (isNeeded) return of(false);
        const rest = this.local.edit((stored) => stored.map(without).filter(({ children }) => children.length));
        return rest.pipe(map(() => true));
      }),
    );
  }

  /** Puts a package before all others from now on, together with its project. */
  pin(regionId: string): Observable<unknown> {
    const pinnedAt = Date.now();
    const pinned = <Entry extends PackageRegion>(entry: Entry) =>
      regionId.startsWith(entry.id) ? { ...entry, pinnedAt } : entry;
    return this.local.edit((stored) =>
      stored.map((project) => ({ ...pinned(project), children: project.children.map(pinned) })),
    );
  }

  /** The projects that the server offers, each with its regions. */
  protected queryServer(): Observable<PackageProject[]> {
    const types = RegionType.Project | RegionType.Stage;
    return this.api.regions.query(this.enterpriseId, '', types, '', ProjectStatus.UnderConstruction, 'members,extends');
  }

  /** How far a transfer is, as the region's `extends` tells it. */
  protected progressText({ percent }: TaskProgress): string {
    return `${percent}%`;
  }

  private showProgress(region: PackageRegion) {
    return (progress: TaskProgress) => {
      region.extends = this.progressText(progress);
    };
  }

  /** In the table, since the app may end in the middle. A package that comes for the first time is not in it yet. */
  private markPartial(region: PackageRegion, isPartial?: true): Observable<never> {
    const mark = <Entry extends PackageRegion>(one: Entry) => (one.id === region.id ? { ...one, isPartial } : one);
    return defer(() => {
      region.isPartial = isPartial;
      return this.local.edit((all) => all.map((one) => ({ ...one, children: one.children.map(mark) })));
    }).pipe(ignoreElements());
  }

  protected permitted(projects: PackageProject[]): PackageProject[] {
    const { regionFilter } = this.config;
    return typeof regionFilter === 'function' ? projects.filter(({ id }) => regionFilter(id)) : projects;
  }

  protected merge(local: PackageProject[], server: PackageProject[]): Observable<PackageProject[]> {
    const offered = mergePackages(local, server);
    const isKept = local.map((project) =>
      project.projectCompanyName === REMOVED
        ? this.ofAny([project], (module) => module.hasOfflineAndStash())
        : of(true),
    );
    return (isKept.length ? forkJoin(isKept) : of([])).pipe(
      map((kept) => this.permitted([...local.filter((_, index) => kept[index]), ...offered])),
    );
  }

  /** Other packages may have come since the list was shown: the table keeps them. */
  private record(list: PackageProject[], region: PackageRegion): Observable<unknown> {
    const project = list.find(({ children }) => children.some(({ id }) => id === region.id))!;
    const places = new Map(list.flatMap((one) => [one, ...one.children]).map(({ id, orderNo }) => [id, orderNo]));
    const inOrder = <Entry extends { id: string; orderNo?: number }>(entries: Entry[]) =>
      entries
        .map((entry) => ({ ...entry, orderNo: places.get(entry.id) ?? entry.orderNo }))
        .sort((one, other) => (one.orderNo ?? 0) - (other.orderNo ?? 0));

    return this.local.edit((stored) => {
      const { id, name, status, role, extend } = project;
      const row = stored.find((one) => one.id === id) ?? { id, name, status, role, extend, children: [] };
      const children = inOrder([...row.children.filter((one) => one.id !== region.id), region]);
      const changed = { ...row, property: region.property ?? row.property, children };
      return inOrder([...stored.filter((one) => one.id !== id), changed]);
    });
  }

  private ofAny(projects: PackageProject[], ask: (module: Module) => Observable<boolean>): Observable<boolean> {
    const regions = projects.flatMap(({ children }) => children);
    if (!regions.length) return of(false);
    return forkJoin(regions.map((region) => ask(this.getItem(region.id, region)))).pipe(
      map((answers) => answers.some(Boolean)),
    );
  }
}

function pinnedFirst<Entry extends PackageRegion>(entries: Entry[]): Entry[] {
  return [...entries].sort((one, other) => (other.pinnedAt ?? 0) - (one.pinnedAt ?? 0));
}
