import { concat, concatMap, defer, EMPTY, forkJoin, map, of, throwError, type Observable } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';
import type { LocalBizModule } from '../modules/local-biz-module';
import { listOf } from '../transfer/download-table';
import { LocalPackages } from './local-packages';
import type { PackageProject, PackageRegion } from './package.model';

/** How a list tells one of its entries. Without a task the region itself is the package. */
export interface PackageName {
  regionId: string;
  taskId?: string;
  name: string;
}

/** An entry of the list as a package: `PackageTransfers` takes it as the region, `clearItem` takes its id. */
export interface ListedPackage<Entry> extends PackageRegion {
  entry: Entry;
  /** "local" when it is on the phone. */
  sourceId?: string;
}

const JOINT = '@';

/** The packages of a business that lists tasks or whole projects, one beside the other, instead of projects' regions. */
export abstract class LocalTaskPackages<Module extends LocalBizModule, Entry> extends LocalPackages<Module> {
  /** What the server said last, by package id. */
  private offered = new Map<string, Entry>();

  protected abstract queryEntries(): Observable<Entry[]>;
  protected abstract nameOf(entry: Entry): PackageName;
  protected abstract open(regionId: string, taskId?: string): Module;

  /** By the id of a package, or by those of its region and task. */
  getItem(id: string, task?: string | PackageRegion): Module {
    const [regionId, taskId] = id.split(JOINT);
    return this.open(regionId, typeof task === 'string' ? task : taskId);
  }

  /**
   * Yields as `query` does: first those on the phone, then with the server's. Without a connection that is all; what
   * else keeps the server from listing them is a failure.
   */
  list(isOnline = true): Observable<ListedPackage<Entry>[]> {
    const listed = this.query(isOnline).pipe(
      concatMap((projects) => (projects.length ? forkJoin(projects.map((one) => this.listed(one))) : of([]))),
    );
    const refused = defer(() => (this.failure && !isUnanswered(this.failure) ? throwError(() => this.failure) : EMPTY));
    return concat(listed, refused);
  }

  /** Needs no list. */
  override download(...[, region, done, fail]: Parameters<LocalPackages['download']>): void {
    super.download([asProject(region)], region, done, fail);
  }

  /** Keeps a changed entry in the place of the one on the phone. */
  update(entry: Entry): Observable<unknown> {
    const changed = this.packageOf(entry);
    this.offered.delete(changed.id);
    return this.local.edit((stored) =>
      stored.map((one) => (one.id === changed.id ? { ...one, children: [{ ...one.children[0], ...changed }] } : one)),
    );
  }

  packageOf(entry: Entry): ListedPackage<Entry> {
    const { regionId, taskId, name } = this.nameOf(entry);
    return { id: taskId ? regionId + JOINT + taskId : regionId, name, entry };
  }

  protected override queryServer(): Observable<PackageProject[]> {
    return listOf(this.queryEntries()).pipe(
      map((entries) => {
        const packages = entries.map((entry) => this.packageOf(entry));
        this.offered = new Map(packages.map(({ id, entry }) => [id, entry]));
        return packages.map(asProject);
      }),
    );
  }

  private listed({ children, sourceId, orderNo }: PackageProject): Observable<ListedPackage<Entry>> {
    const one = children[0] as ListedPackage<Entry>;
    const entry = this.offered.get(one.id) ?? one.entry;
    const isOnPhone = sourceId === 'local';
    const marks = isOnPhone ? this.marksOf(this.getItem(one.id)) : of({});
    return marks.pipe(map((marks) => ({ ...one, entry, sourceId, orderNo, ...marks })));
  }
}

/** In the table each package is a project of its own. */
function asProject(region: PackageRegion): PackageProject {
  const { id, name, orderNo } = region;
  return { id, name, orderNo, children: [region] };
}
