import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { Velmor } from '../../../src/core/velmor';
import type { LocalSecurityAcceptance } from '../../../src/safety/part-acceptance/local-security-acceptance';
import { LocalSecurityAcceptancePackages } from '../../../src/safety/part-acceptance/local-security-acceptance-packages';
import { PartPoints } from '../../../src/safety/part-acceptance/part-points';
import { FIT_ITEM } from '../../../src/safety/part-acceptance/point-entry.model';
import type { Store } from '../store.model';
import { checks } from './checks';

export const partAcceptance: Store = {
  ...checks(LocalSecurityAcceptancePackages),

  async record(module: LocalSecurityAcceptance, number) {
    const floor = { id: `${module.regionId}00001`, name: '1层' };
    const points = new PartPoints(
      module,
      floor,
      { id: `C${number}`, name: `分项${number}` },
      EnterpriseType.Construction,
    );
    const spot = { id: Velmor.uuid(), latlng: [-40, 60] as [number, number], drawingId: 'floor' };
    const [{ matterId, groupId }] = await points.reSet(spot, { problems: [FIT_ITEM], timeLimit: '3' });
    return { id: matterId, table: module.matters, group: groupId };
  },
};
