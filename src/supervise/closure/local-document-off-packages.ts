import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { NOT_CONFIGURED } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageProject } from '@app/core/local/packages/package.model';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { LocalDocumentOff } from './local-document-off';

/** The engineerings whose documents the user closes. Some sites have theirs at the city. */
export class LocalDocumentOffPackages extends LocalPackages<LocalDocumentOff> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId.includes(settings.citySiteLetter) ? settings.city : enterpriseId, 'documentoff');
  }

  getItem(regionId: string): LocalDocumentOff {
    return new LocalDocumentOff(this.api, this.enterpriseId, regionId, this.model);
  }

  /** Only what a station with a document server supervises can have documents. */
  protected override queryServer(): Observable<PackageProject[]> {
    const servers = new DocumentServers(this.api, Velmor);
    return super.queryServer().pipe(
      map((projects) => {
        // Only now: an answer brings the configuration where it is missing, and the next try has it.
        if (servers.at(0).index < 0) throw new Error(NOT_CONFIGURED);
        return (projects ?? []).filter(({ id }) => servers.ofTenant(id).index >= 0);
      }),
    );
  }
}

export { LocalDocumentOffPackages as DocumentOffPackages };
