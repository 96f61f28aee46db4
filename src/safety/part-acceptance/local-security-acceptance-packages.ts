/*
 * Lists the packages for the acceptance of building parts and hands out the store of each. The
 * server is asked for projects under construction with their stages and buildings, and each
 * project is then replaced by its stages. Opening a package goes through `getItem`, which
 * remembers the stores it has made.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageProject } from '@app/core/local/packages/package.model';
import type { TaskProgress } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { LocalSecurityAcceptance } from './local-security-acceptance';

const { Project, Stage, Building, Basement, Outdoor } = RegionType;
const LISTED_TYPES = Project | Stage | Building | Basement | Outdoor;

/** A package is one building, basement or outdoor works; they are listed by their stages. */
export class LocalSecurityAcceptancePackages extends LocalPackages<LocalSecurityAcceptance> {
  /**
   * Holds one store for each region id, so that callers who ask for the same region work on the
   * same instance.
   */
  private readonly single = new Map<string, LocalSecurityAcceptance>();

  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'sec');
  }

  getItem(regionId: string): LocalSecurityAcceptance {
    if (!this.single.has(regionId))
      this.single.set(regionId, new LocalSecurityAcceptance(this.api, this.enterpriseId, regionId));
    return this.single.get(regionId)!;
  }

  protected override queryServer(): Observable<PackageProject[]> {
    const projects = this.api.regions.query(this.enterpriseId, '', LISTED_TYPES, '', ProjectStatus.UnderConstruction);
    return listOf(projects).pipe(map((all) => all.flatMap(stagesOf)));
  }

  protected override progressText({ index, length }: TaskProgress): string {
    return `${index}/${length}`;
  }
}

/** Named after their project too. */
function stagesOf(project: Region): PackageProject[] {
  // A project without `children` adds nothing to the list. Project 'A' with the stages '1' and '2'
  // gives 'A-1' and 'A-2'.
  return (project.children ?? []).map((stage) => {
    const name = `${project.name}-${stage.name}`;
    return { ...stage, name, fullName: name };
  });
}
