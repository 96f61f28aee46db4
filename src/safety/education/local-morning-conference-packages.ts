/*
 * Builds the list of regions whose talks can be recorded. Projects and stages come from the
 * server, are joined with the packages on the phone in `merge`, and pass through `permitted`.
 * `getItem` opens the local store of one region.
 */
import { of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { mergePackages } from '@app/core/local/packages/merge-packages';
import type { PackageProject } from '@app/core/local/packages/package.model';
import { projectTest } from '@app/core/local/packages/project-test';
import { Velmor } from '@app/core/velmor';
import { LocalMorningConference, MORNING_CONFERENCE } from './local-morning-conference';

const EVERY_STATUS = 4095;
/** The `projectCompanyName` of what the server still lists. */
const LISTED = 'has';

/** A package that is on the phone is always listed, whatever the server and the filter say of its project. */
export class LocalMorningConferencePackages extends LocalPackages<LocalMorningConference> {
  /** `filter` is a key of the configuration. */
  constructor(api: Api, enterpriseId: string, filter = 'biz:region:epc:filter') {
    super(api, enterpriseId, MORNING_CONFERENCE);
    // The setting is read once, during construction, so the configuration must be in place before
    // that.
    this.config.regionFilter = projectTest(Velmor.config.get(filter as 'biz:region:epc:filter'));
  }

  getItem(regionId: string): LocalMorningConference {
    return new LocalMorningConference(this.api, this.enterpriseId, regionId);
  }

  override query(): Observable<PackageProject[]> {
    return super.query(true);
  }

  protected override queryServer(): Observable<PackageProject[]> {
    return this.api.regions.query(this.enterpriseId, '', RegionType.Project | RegionType.Stage, '', EVERY_STATUS);
  }

  protected override permitted(projects: PackageProject[]): PackageProject[] {
    // Without a `regionFilter` the `?? true` lets a project through. With a filter that names C, a
    // server project D is dropped, but a local one passes before its id is tested.
    return projects.filter(({ id, sourceId }) => sourceId === 'local' || (this.config.regionFilter?.(id) ?? true));
  }

  protected override merge(local: PackageProject[], server: PackageProject[]): Observable<PackageProject[]> {
    // Stages are marked as well as their projects, and the mark is written onto the local objects
    // themselves.
    for (const entry of local.flatMap((project) => [project, ...project.children])) entry.projectCompanyName = LISTED;
    return of(this.permitted([...local, ...mergePackages(local, server)]));
  }
}
