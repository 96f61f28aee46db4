import { defer, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import type { Project } from '@app/api/v2/organisation/region.model';
import type { AuthService } from '../user/auth-service';
import { Velmor } from '../velmor';
import { LocalTable } from './local-table';
import type { Filter } from './storage/local-file-store';

const OPTIONS = { timeout: 30_000 };

/** What the home map and the progress pages show, also without a connection. */
export class LocalHome {
  /** The enterprises below the current one. */
  readonly enterprises: Enterprises;
  readonly projects: Projects;
  /** The processes that the user has chosen on the progress pages, by site. */
  readonly procedure: HomeTable<{ id: string; data: unknown[] }>;
  readonly mapGeo: HomeTable;

  constructor(
    readonly api: Api,
    readonly auth: AuthService,
    enterpriseId = Velmor.enterpriseId,
  ) {
    this.enterprises = new Enterprises('home_enterprises', api, enterpriseId);
    this.projects = new Projects('home_projects', api, enterpriseId);
    this.procedure = new HomeTable(`local-procedure${enterpriseId}`, api, enterpriseId);
    this.mapGeo = new HomeTable(`local-mapGeo${enterpriseId}`, api, enterpriseId);
  }

  get enterpriseId(): string {
    return this.projects.enterpriseId;
  }

  /** Pages set it when another user or site has come. */
  set enterpriseId(id: string) {
    for (const table of [this.enterprises, this.projects, this.procedure, this.mapGeo]) table.enterpriseId = id;
  }
}

class HomeTable<Row = any> extends LocalTable<Row> {
  constructor(
    table: string,
    readonly api: Api,
    public enterpriseId: string,
  ) {
    super(table);
  }
}

/** Holds the rows of every site; each site sees its own. */
class SiteTable<Row extends { id: string }> extends HomeTable<Row> {
  override filter(test?: Filter<Row> | null): Filter<Row> {
    const site = siteOf(this.enterpriseId);
    return (row, index, rows) => siteOf(row.id) === site && (!test || test(row, index, rows));
  }
}

class Enterprises extends SiteTable<Enterprise> {
  /** Yields the stored enterprises and then the server's. */
  query(): Observable<Enterprise[]> {
    const { api, enterpriseId } = this;
    return this.offlineFirst(api.enterprises.query(enterpriseId, null, null, null, null, null, OPTIONS));
  }
}

class Projects extends SiteTable<Project> {
  /** Yields the server's projects, or the stored ones when it fails. Fails when none are stored either. */
  query(): Observable<Project[]> {
    const server = this.api.regions.projects(this.enterpriseId, null, 'extends', null, OPTIONS);
    return defer(() => {
      let failure: unknown;
      return this.onlineFirst(server.pipe(tap({ error: (error) => (failure = error) }))).pipe(
        tap((projects) => {
          if (failure && !projects.length) throw failure;
        }),
      );
    });
  }
}
