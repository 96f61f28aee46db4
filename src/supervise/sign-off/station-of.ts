import type { DocumentServer } from '@app/api/station/document-server';
import type { DocumentServers } from '@app/api/station/document-servers';
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import { settings } from '@app/settings';

/** Where the document of an approval item lies. */
export interface Station {
  server: DocumentServer;
  /** Takes its signature. */
  fileServer: DocumentServer;
  /** Tells its signature's table from those of other documents. */
  key: string;
}

const fixedStation = (id: string) => settings.stations.find(({ enterprise }) => id.startsWith(enterprise));

/** For documents, which any station may issue. */
export function stationOfIssuer(servers: DocumentServers, { enterpriseId, bid }: ApprovalItem): Station {
  const fixed = fixedStation(enterpriseId);
  if (fixed) return ofTenant(servers, fixed.tenant, bid);
  const server = servers.ofIssuer(enterpriseId);
  const key = (server.index < 0 ? '' : server.enterpriseId) + bid;
  return { server, fileServer: servers.ofDivide(key), key };
}

/** For notices: the first station keeps those of every engineering that belongs to no fixed one. */
export function stationOfEngineering(servers: DocumentServers, { engineeringId, bid }: ApprovalItem): Station {
  return ofTenant(servers, (fixedStation(engineeringId) ?? settings.stations[0]).tenant, bid);
}

function ofTenant(servers: DocumentServers, tenant: string, bid: string): Station {
  const server = servers.ofTenant(tenant);
  return { server, fileServer: server, key: tenant + bid };
}
