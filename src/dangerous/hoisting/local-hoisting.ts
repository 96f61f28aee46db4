/*
 * Keeps the machines of one engineering on the phone together with the confirmations made offline,
 * and uploads those later. Downloading fills the machine table and queues the photos; `confirm`
 * writes to a second table that is read again at upload. Before the upload the confirmations are
 * compared with a fresh list from the server, and `shared` works on statements in which state and
 * date form one value. `asStatement` and `asConfirmation` convert between the two shapes.
 */
import { concatMap, firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { DemolitionState, type DismantleConfirmation, type HoistingMachine } from '@app/api/v2/safety/hoisting.model';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { SharedRows } from '@app/core/local/transfer/shared-rows';
import { FirstPhotos } from '../store/first-photos';
import { listed } from '../store/listed';
import { machineGroup } from '../store/photo-groups';

const { Dismantled } = DemolitionState;

/** State and date are said together: those of two people don't mix. Nothing was said of a machine without a state. */
type Statement = Omit<DismantleConfirmation, 'demolitionState' | 'demolitionTime'> & { said: unknown[] };

/**
 * A state without a date gives `[state, '']`, so whatever was said has two entries; without a
 * state the list is empty, even if a date is there.
 */
const asStatement = ({
  demolitionState: state,
  demolitionTime: time,
  ...machine
}: DismantleConfirmation): Statement => ({
  ...machine,
  said: state ? [state, time ?? ''] : [],
});

/**
 * Reverses `asStatement`: an empty date becomes undefined again instead of being sent as text, and
 * an empty `said` leaves both fields undefined.
 */
const asConfirmation = ({ said: [state, time], ...machine }: Statement) =>
  ({ ...machine, demolitionState: state, demolitionTime: time || undefined }) as DismantleConfirmation;

/** The hoisting machines of an engineering, and what was confirmed of their dismantling until that is uploaded. */
export class LocalHoisting extends LocalBizModule {
  /**
   * The fields read `api`, `enterpriseId` and `regionId` while they are initialised, which works
   * because that happens right after `super` returns.
   */
  readonly photos = new FirstPhotos(this.api, this.enterpriseId, this.regionId, 'hoisting-record-img');
  readonly localHoistingRecord = this.table<HoistingMachine>({
    table: `local-Hoisting-record-${this.regionId}`,
    request: () => this.api.dangerous.getHoistingMachineryByRegion(this.enterpriseId, this.regionId),
    // The photos can be queued only now, because their groups are formed from the ids of the
    // machines just received.
    callback: (machines, queue) => queue.append(this.photos.tasks(machines.map(({ id }) => [id, machineGroup(id)]))),
  });
  /**
   * One row per machine, described by its name. A dismantled machine with a date reads as 是, a
   * space and the date; without a date the empty part is dropped and 是 stands alone.
   */
  private readonly shared = new SharedRows<Statement>(`hoisting-${this.regionId}`, {
    about: (_, { name }) => `${name}是否已拆除`,
    words: ([state, time]) => [Number(state) === Dismantled ? '是' : '否', time].filter(Boolean).join(' '),
  });
  /**
   * The rows go to `shared` as statements, and what it hands back joined is turned into
   * confirmations just for the request.
   */
  readonly localHoistingRecordUp = this.recorded<DismantleConfirmation>(
    `local-Hoisting-recordUp-${this.regionId}`,
    (rows) =>
      this.shared.send(rows.map(asStatement), (joined) =>
        this.api.dangerous.setHoistingMachineryState(this.enterpriseId, joined.map(asConfirmation)),
      ),
  );

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, 'Hoisting');
  }

  override getDownloadTasks(): Task[] {
    return [this.localHoistingRecord.download()];
  }

  /** Opened again, a machine would otherwise show the state that the server had before. */
  override getUploadTasks(): Task[] {
    // The refresh comes after the inherited tasks, so that it fetches the state the upload left
    // behind. With `onErrorResumeNext` its failure is not meant to stop the queue.
    const { observe } = this.localHoistingRecord.download();
    return [...super.getUploadTasks(), { observe, onErrorResumeNext: true }];
  }

  /** Keeps what was confirmed of a machine of the package. */
  confirm(machine: HoistingMachine, confirmed: Pick<DismantleConfirmation, 'demolitionState' | 'demolitionTime'>) {
    const { id, engineeringName, batchType, name } = machine;
    const { localHoistingRecordUp: table } = this;
    // `begin` gets the statement of the machine as it was downloaded, not the new one, and has to
    // finish before the row is written. Otherwise `table.get(id)` could already return the
    // confirmation being saved.
    return this.shared

      .begin(asStatement(machine), table.get(id))
      .pipe(concatMap(() => table.addOrUpdate({ id, engineeringName, batchType, name, ...confirmed })));
  }

  protected override async beforeUpload(): Promise<void> {
    const { localHoistingRecordUp: table } = this;
    // With nothing left to upload, the request for the machine list is spared.
    if (!(await this.lacking(table)).length) return;
    const machines = await listed(this.api.dangerous.getHoistingMachineryByRegion(this.enterpriseId, this.regionId));
    // A confirmation whose machine is no longer in the server's list is left out with this reason;
    // undefined lets the row pass.
    await this.leaveOut(({ id, name }: DismantleConfirmation) =>
      machines.some((machine) => machine.id === id) ? undefined : `${name}已不在设备名单中`,
    );
    // `lacking` is asked a second time because `leaveOut` may have taken rows away since the first
    // call.
    await this.shared.meet((await this.lacking(table)).map(asStatement), machines.map(asStatement));
  }

  /**
   * Each step waits for the one before, so a failure keeps the later ones from running. The
   * downloaded machines go last.
   */
  override async clear(): Promise<void> {
    await super.clear();
    await this.shared.clear();
    await this.photos.clear();
    await firstValueFrom(this.localHoistingRecord.removeAll());
  }
}
