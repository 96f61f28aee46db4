import { isProductionServer } from '../../core/connection/production-server';
import type { AppContext } from '../../core/velmor';
import type { Api } from '../api';
import { DocumentServer, type DocumentApiEntry } from './document-server';

/** The servers with a fixed place in "documentAPI". */
export const DocumentServerIndex = {
  /** Lists the matters that await approval at every station. */
  Approvals: 0,
  HoistingApprovals: 1,
  DailySupervision: 13,
  CheckTasks: 14,
} as const;

/** Finds the document server that keeps a record. */
export class DocumentServers {
  constructor(
    private readonly api: Api,
    private readonly velmor: AppContext,
  ) {}

  at(index: number): DocumentServer {
    return new DocumentServer(this.api, this.velmor, this.entries[index] ? index : -1, this.entries[index]);
  }

  /** By a tenant code, or by the region id of an offline document package, whose third part is one. */
  ofTenant(code: string): DocumentServer {
    return this.first(({ label }) => begins(label, code.split('|')[2] ?? code));
  }

  /** By the enterprise that issued a document, on whichever server. */
  ofIssuer(enterpriseId: string): DocumentServer {
    return this.first(({ redirectUrl }) => begins(redirectUrl, enterpriseId));
  }

  /** By the key of a file table of a station that is not one of the fixed ones. */
  ofDivide(key: string): DocumentServer {
    return this.first(({ divide }) => begins(divide, key));
  }

  /** By the address of its files, also when a test system names the production server or the other way round. */
  ofAddress(address: string): DocumentServer {
    const index = this.entries.findIndex((_, position) => begins(this.at(position).address, address));
    if (index >= 0) return this.at(index);
    return this.first(({ value, testValue }) => begins(value, address) || begins(testValue, address));
  }

  /** Where the external inspection service keeps the files of its check tasks. */
  get checkTaskFiles(): string {
    const [test, production] = this.velmor.config.get('owleAPI') ?? [];
    return isProductionServer() ? production : test;
  }

  private first(matches: (entry: DocumentApiEntry) => boolean): DocumentServer {
    return this.at(this.entries.findIndex(matches));
  }

  private get entries(): DocumentApiEntry[] {
    return this.velmor.config.get('documentAPI') ?? [];
  }
}

/** An entry that leaves the field empty matches nothing. */
function begins(start: string | undefined, text: string): boolean {
  return Boolean(start) && text.startsWith(start!);
}
