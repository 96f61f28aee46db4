/*
 * Creates the delivery confirmations of the first two stations from a short list of who signs and
 * how far each has come. The table and the exported file groups come from the same list, so a
 * draft appears in the table but gets no file group.
 */
import { projectOf } from '../../../src/api/region-ids';
import { ConfirmationStatus, EngEquipmentType, type EngEquipment } from '../../../src/api/v2/safety/dangerous.model';
import { daysFromNow } from '../../dates';
import { Table } from '../../table';
import { stations } from '../station/station-documents';

export type FiledEquipment = EngEquipment & { creatorUserId: number; creatorUserName: string; creationTime: string };

/**
 * `bid` tells the parties apart in the confirmation's id and in its file group, so both change
 * with it.
 */
const builder = { bid: '2', creatorUserId: 1001, creatorUserName: '陈志强' };
const owner = { bid: '32768', creatorUserId: 1003, creatorUserName: '周晓梅' };

/** The builder may sign at the first station; at the second he has yet to hand in his confirmation. */
const confirmations = [
  { station: 0, ...builder, status: ConfirmationStatus.Approved },
  { station: 0, ...owner, status: ConfirmationStatus.UnderReview },
  { station: 1, ...builder, status: ConfirmationStatus.Draft },
];

export const engEquipment = () =>
  new Table<FiledEquipment>(
    confirmations.map(({ station, ...filed }) => {
      // `station` is an index, so reordering `stations` would hand the confirmations to others.
      const { enterprise, regionId, sourceId } = stations[station];
      // The id joins enterprise and `bid`, which stays unique while a party has one confirmation
      // at each station and the stations' enterprises differ.
      return {
        ...filed,
        id: `${enterprise}-confirmation${filed.bid}`,
        type: EngEquipmentType.DeliveryConfirmation,
        projectId: projectOf(regionId),
        engineeringId: regionId,
        sourceId,
        creationTime: daysFromNow(-45),
      };
    }),
  );

/** The groups of the confirmations that were handed in. */
export const confirmationFileGroups = confirmations
  .filter(({ status }) => status !== ConfirmationStatus.Draft)
  .map(({ station, bid }) => `law-enforcement-${stations[station].regionId}-${bid}-file`);
