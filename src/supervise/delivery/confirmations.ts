import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { ConfirmationStatus, EngEquipmentType, type EngEquipment } from '@app/api/v2/safety/dangerous.model';
import { Velmor } from '@app/core/velmor';

const { Draft, UnderReview, Returned, Withdrawn } = ConfirmationStatus;
const NOT_GIVEN: unknown[] = [Draft, Returned, Withdrawn];

/** The stations put "GC" before the source id of a region. */
export const plainSourceId = (sourceId = '') => sourceId.split('GC').at(-1)!;

/** What the units of a type have filed for an engineering to accept documents electronically (电子送达确认书). */
export function queryConfirmations(api: Api, unitType: number | string, sourceId: string): Observable<EngEquipment[]> {
  const none = undefined;
  const type = EngEquipmentType.DeliveryConfirmation;
  const source = plainSourceId(sourceId);
  return api.dangerous
    .queryEngEquipment(Velmor.enterpriseId, none, none, none, unitType, none, none, none, type, none, none, source)
    .pipe(map((records) => records ?? []));
}

/** The first record decides. */
export function confirmationState([first]: EngEquipment[]): 'missing' | 'underReview' | 'holds' {
  if (!first || NOT_GIVEN.includes(first.status)) return 'missing';
  return first.status === UnderReview ? 'underReview' : 'holds';
}
