/*
 * Reads the tests, details and reports of one engineering from its supervision station. The
 * constructor chooses the server once, by the parent id, and the methods send their requests
 * through it. Findings take one request for a usual material, and for a tagged sample a second one
 * that depends on the first.
 */
import { concatMap, map, of, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import type { DocumentServers } from '@app/api/station/document-servers';
import type {
  ConcreteTestDetail,
  MaterialTest,
  MaterialTestDetail,
  MaterialTestReport,
  TaggedSample,
} from '@app/api/v2/materials/witness.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { settings } from '@app/settings';
import type { ReportAnswer } from '@app/widgets/report/paged-report';
import { witnessLists } from './witness-lists';

export type Engineering = Pick<Region, 'parentId' | 'sourceId'>;

export interface TestQuery {
  Status?: number | null;
  FromDate?: string;
  ToDate?: string;
  Skip: number;
  Limit: number;
}

export interface MaterialFindings {
  reports: MaterialTestReport[];
  /** The number on the sample's QR code, where the sample has a record of its own. */
  code?: string;
}

/** The supervision station that keeps the tests of an engineering. */
export class WitnessStation {
  readonly server: DocumentServer;

  constructor(
    servers: Pick<DocumentServers, 'ofIssuer'>,
    private readonly engineering: Engineering,
  ) {
    const { stations } = settings;
    // The first station whose tenant begins the parent id wins, so their order matters where one
    // tenant is a prefix of another. Without a match or a parent id the first station serves.
    const station = stations.find(({ tenant }) => engineering.parentId?.startsWith(tenant)) ?? stations[0];
    this.server = servers.ofIssuer(station.enterprise);
  }

  get isConfigured(): boolean {
    return this.server.index >= 0;
  }

  tests<Row>(kind: keyof typeof witnessLists, query: TestQuery): Observable<ReportAnswer<Row>> {
    // The engineering is named by its `sourceId` here, whereas `parentId` served to choose the
    // server.
    return this.server.get(witnessLists[kind], { EngineeringId: this.engineering.sourceId, ...query });
  }

  concreteTest(id: string): Observable<ConcreteTestDetail | null> {
    return this.server.get(`Business/Material/GetMaterialSampleTestDetail/${id}`);
  }

  findings(test: Pick<MaterialTest, 'id' | 'bid' | 'libId'>): Observable<MaterialFindings> {
    if (settings.witness.taggedLibraries.includes(test.libId)) return this.taggedFindings(test);
    // A missing detail and a null `testReport` both end as an empty list, so callers need no null
    // check.
    return this.server
      .get<MaterialTestDetail | null>('Business/Material/MaterialInspect/GetMaterialDetailAsync', { detailId: test.id })
      .pipe(map((detail) => ({ reports: detail?.testReport ?? [] })));
  }

  /** An address of the report that the phone can open. */
  reportAddress({ reportFile }: Pick<MaterialTestReport, 'reportFile'>): Observable<string> {
    // A whole path, because the converter belongs to a fixed enterprise from the settings; the
    // request still goes to the station's own server.
    const path = `/api/v2/enterprise/${settings.witness.reportEnterprise}/Business/Material/MaterialInspect/ConvertReportUrl`;
    return this.server.get(path, { reportUrl: reportFile });
  }

  private taggedFindings({ id, bid, libId }: Pick<MaterialTest, 'id' | 'bid' | 'libId'>): Observable<MaterialFindings> {
    const { server } = this;
    const samples = `/api/v2/sourceExtension/report/${server.enterpriseId}/Material/QueryMaterialHN`;
    const content = `Business/Material/${bid}/Content/${id}/GetMaterialDetailByContentIdAsync`;
    return server.get<TaggedSample[] | null>(samples, { id: bid, LibId: libId }).pipe(
      concatMap((found) => {
        // An unknown sample ends here, without the second request and without a code.
        if (!found?.length) return of({ reports: [] });
        // The part before the first bar is the code: `Q1|x` gives `Q1`. Without a `qrId` it stays
        // undefined.
        const code = found[0].qrId?.split('|')[0];
        return server
          .get<MaterialTestDetail[] | null>(content)
          .pipe(map((details) => ({ code, reports: details?.[0]?.testReport ?? [] })));
      }),
    );
  }
}
