/*
 * Builds the objects that a value entry works on, with an empty object in place of the API. The
 * rules become the targets of one library; batch, matter and library value are then made in that
 * order, as the later calls take the earlier results. Each target finally gets its own target
 * value.
 */
import type { Api } from '@app/api/api';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import type { BatchSelection } from '../select/batch-selection.model';

/** For tests: a business module, and a choice of targets with these rules in which nothing is recorded yet. */
export function testSelection(rules: Partial<LibraryTarget>[], regionType: number = RegionType.Floor) {
  Velmor.config = new AppConfig();
  const local = new LocalMeasure({} as Api, 'enterprise', 'stage', 1, 'biz1', 1, RegionType.Project);
  const region = { id: 'region', name: '一层', regionType } as Region;
  // A rule is spread last and so overrides any default; ids otherwise run t0, t1 and so on.
  const targets = rules.map((rule, index): LibraryTarget => ({
    id: `t${index}`,
    name: `项${index}`,
    formula: 1,
    libraryId: 'lib',
    ...rule,
  }));
  const library = { id: 'lib', targets } as LibraryRecord;
  const batch = local.newBatch(region, library);
  const matter = local.newMatter(batch.id, region, library);
  const entry = local.newLibraryValue(matter, region, library.id);
  const targetValues = targets.map(({ id }) => local.newTargetValue(entry, region, id));
  const data: BatchSelection = {
    event: { region, regionPath: [region], library, targets },
    batch,
    matter,
    targetValues,
  };
  return { local, data };
}
