/*
 * Turns a short list of rows into the table of hoisting machines and offers a second table for
 * dismantling confirmations. A machine's engineering name is looked up in the regions table, so a
 * region id listed here must exist there.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import {
  DemolitionState,
  type DismantleConfirmation,
  type HoistingMachine,
} from '../../../src/api/v2/safety/hoisting.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { regions } from '../base/regions';

type PlacedMachine = HoistingMachine & { regionId: string };

/**
 * The order counts, because ids and machine numbers come from the position. The third row becomes
 * crane-3-placed with number 临建备T26103, and it is the one marked as dismantled.
 */
const placed = [
  ['STUVK010010000100001', '1#塔吊', '塔式起重机'],
  ['STUVK010010000100001', '2#塔吊', '塔式起重机'],
  ['STUVK010010000100001', '1#施工电梯', '施工升降机'],
  ['STUVK010010000200001', '1#塔吊', '塔式起重机'],
  ['MIRNA010010000100001', '1#塔吊', '塔式起重机'],
];

/** The hoist has been taken down already. */
export const hoistingMachines = (site: Site) =>
  new Table<PlacedMachine>(
    placed.map(([regionId, name, libCategoryName], index) => ({
      id: `crane-${index + 1}-placed`,
      regionId,
      name,
      libCategoryName,
      machineNumber: `临建备T${26101 + index}`,
      engineeringName: site.get(regions).find(regionId)!.fullName,
      batchType: BatchType.SafetyAcceptance,
      ...(index === 2 && { demolitionState: DemolitionState.Dismantled, demolitionTime: daysFromNow(-9) }),
    })),
  );

/** The last confirmation of each machine that phones have sent. */
export const dismantlings = () => new Table<DismantleConfirmation & { creatorUserId: number }>();
