import { firstValueFrom } from 'rxjs';
import { DemolitionState } from '../../../src/api/v2/safety/hoisting.model';
import { Velmor } from '../../../src/core/velmor';
import type { LocalHoisting } from '../../../src/dangerous/hoisting/local-hoisting';
import { LocalHoistingPackages } from '../../../src/dangerous/hoisting/local-hoisting-packages';
import type { LocalDangerous } from '../../../src/dangerous/store/local-dangerous';
import { LocalDangerousPackages } from '../../../src/dangerous/store/local-dangerous-packages';
import { dismantlingGroup } from '../../../src/dangerous/store/photo-groups';
import { WeeklyUpdate } from '../../../src/dangerous/update/weekly-update';
import { newWorkRecord } from '../../../src/dangerous/update/work-record';
import { dangerousOperations } from '../../site/dangerous/dangerous-projects';
import { dismantlings } from '../../site/dangerous/hoisting-machines';
import type { Store } from '../store.model';

export const dangerousUpdates: Store<LocalDangerous> = {
  packages: (api, site) => new LocalDangerousPackages(api, site),
  async record({ localDangerousRecord, localDangerousRecordUp: table }) {
    const [project] = await firstValueFrom(localDangerousRecord.findAll());
    const update = new WeeklyUpdate({ ...project, id: Velmor.uuid() }, []);
    const { id } = update.value;
    update.setWorkRecord(newWorkRecord(id, 'daily'));
    await firstValueFrom(table.addOrUpdate(update.toSave()));
    return { id, table, group: update.record!.groupId2 };
  },
  authors: (site, id) =>
    site
      .get(dangerousOperations)
      .all(({ dangerousId }) => dangerousId === id)
      .map(({ creatorUserId }) => creatorUserId),
};

export const dismantling: Store<LocalHoisting> = {
  packages: (api, site) => new LocalHoistingPackages(api, site),
  async record({ localHoistingRecordUp: table }) {
    const id = Velmor.uuid();
    const machine = { id, name: '塔吊', engineeringName: '一期', batchType: 0 };
    await firstValueFrom(table.addOrUpdate({ ...machine, demolitionState: DemolitionState.Dismantled }));
    return { id, table, group: dismantlingGroup(id) };
  },
  authors: (site, id) =>
    site
      .get(dismantlings)
      .all((one) => one.id === id)
      .map(({ creatorUserId }) => creatorUserId),
};
