/*
 * Gathers from the local store what the check page needs for an acceptance, be it an existing one
 * or one just begun. A new one first gets a batch and a matter of its own and then takes the same
 * path as an existing one, so both arrive in the same shape.
 */
import { enterpriseOf } from '@app/api/region-ids';
import type { BatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { Place } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';
import type { BatchSelection } from '@app/measure/select/batch-selection.model';
import type { LocalBiz524288 } from './store/local-biz524288';

/** All equipment acceptances are drawn on this sheet. */
const DRAWING_ID = '5bed5959-a885-4afa-b5a3-c6fb05407ed4';

/** What the check page takes, for the records of an acceptance. */
export function checkInput(
  local: LocalBiz524288,
  region: Place,
  library: LibraryRecord,
  { batch, matter }: { batch: BatchRecord; matter: MatterRecord },
): BatchSelection {
  const targets = library.targets ?? [];
  const value = local.getLibraryValue(region, matter, library.id);
  // Gives one value for each target in the same order, so the two lists can be joined by position.
  // A library without targets gives two empty lists.
  const targetValues = targets.map(({ id }) => local.getTargetValue(value, region, id));
  // The cast changes the type alone; at run time the region has no more fields than the given
  // place.
  const event = { library, targets, region: region as Region, regionPath: [] };
  return { drawingId: DRAWING_ID, event, batch, matter, targetValues };
}

/** The same for a new acceptance. Nothing is stored. */
export function newCheckInput(
  local: LocalBiz524288,
  region: Place,
  library: LibraryRecord,
  roleType: number,
  checkedUser?: string,
): BatchSelection {
  // The batch comes first, because the matter is made with its id. The spreads build new objects,
  // so the added fields do not alter what the store returned.
  const batch = { ...local.getBatch(region, library, 1), enterpriseId: enterpriseOf(region.id) };
  // The fields after the spread win over those from the store. Without a user `checkedUnit` is
  // undefined, and so is `checkedUser` when no name is passed.
  const matter = {
    ...local.getMatter(region, batch.id, roleType),
    checkedUnit: Velmor.user?.enterprise.name,
    checkedUser,
    enterpriseType: EnterpriseType.Developer,
    tags: '',
  };
  return checkInput(local, region, library, { batch, matter });
}
