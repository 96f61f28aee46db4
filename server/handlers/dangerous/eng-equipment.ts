/*
 * Lists, fetches and saves equipment records of the sites, filtered by whichever criteria the
 * query holds. Saving takes a list and fills in what a record lacks before storing it.
 */
import { randomUUID } from 'node:crypto';
import { ConfirmationStatus, EngEquipmentType, type EngEquipment } from '../../../src/api/v2/safety/dangerous.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import { regions } from '../../site/base/regions';
import { engEquipment } from '../../site/dangerous/eng-equipment';

/**
 * A criterion that is absent or empty fits everything. Values are compared as text, so an asked
 * '2' fits a stored 2.
 */
const fits = (asked: string | undefined, value: unknown) => !asked || asked === String(value);

export default answers({
  'dangerous.queryEngEquipment': ({ EngineeringId, Bid, Type, SourceId }, { site }) =>
    site
      .get(engEquipment)
      .all(
        ({ engineeringId, bid, type, sourceId }) =>
          fits(EngineeringId, engineeringId) && fits(Bid, bid) && fits(Type, type) && fits(SourceId, sourceId),
      ),

  'dangerous.getEngEquipment': ({ id }, { site }) => {
    const record = site.get(engEquipment).find(id);
    if (!record) throw new Refusal(404, '确认书不存在');
    return record;
  },

  'dangerous.putEngEquipment': ({ body }, { site, user }) => {
    // The defaults come before the record, so a record sent back with its own creator, time or
    // status keeps them. The id comes after it, because a missing one must be generated. Delivery
    // confirmations start under review.
    site.get(engEquipment).put(
      body.map((record: EngEquipment) => ({
        sourceId: site.get(regions).find(record.engineeringId)?.sourceId,
        ...(record.type === EngEquipmentType.DeliveryConfirmation && { status: ConfirmationStatus.UnderReview }),
        creatorUserId: user.id,
        creatorUserName: user.name,
        creationTime: now(),
        ...record,
        id: record.id ?? randomUUID(),
      })),
    );
    return true;
  },
});
