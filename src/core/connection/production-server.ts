import { settings } from '../../settings';
import { Velmor } from '../velmor';

/** Whether an address, by default that of the REST server, belongs to the real system and not to a test system. */
export function isProductionServer(address = Velmor.nApi || Velmor.api): boolean {
  return settings.productionDomains.some((domain) => address.includes(domain));
}
