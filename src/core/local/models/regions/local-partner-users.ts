import type { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { PartnerMember, PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { LocalTable } from '../../local-table';
import type { Task, TaskQueue } from '../../task-queue';
import { asking, DownloadTable } from '../../transfer/download-table';

/** A person who answers for regions, with the type of the unit that he works for. */
export type DivisionMember = PartnerMember & { type: number };

/** The units of one type that work on a region, with their people and teams. */
export class LocalPartnerUsers extends DownloadTable<PartnerUnit> {
  /** Takes the people to whom the units have given regions, when there is one. */
  divideMembers?: LocalTable<DivisionMember>;

  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    readonly partnerType: number,
  ) {
    super(api, enterpriseId, regionId, {
      table: `partneruser_${regionId}-${partnerType}`,
      request: (options) =>
        api.regions.partners(enterpriseId, stageOf(regionId), '', partnerType, 'members;teams', options),
      callback: (units, queue) => this.divideMembers && this.fetchMembers(units, queue, this.divideMembers),
    });
  }

  /** The members replace those of the last download once all units have answered. */
  private fetchMembers(units: PartnerUnit[], queue: TaskQueue, table: LocalTable<DivisionMember>): void {
    const { api, enterpriseId, regionId, partnerType: type } = this;
    const members: DivisionMember[] = [];
    queue.append(
      units.map(({ id }): Task<PartnerMember[]> => ({
        ...asking(() => api.regions.partnerDividesMembers(enterpriseId, regionId, id)),
        callback: (answer) => void members.push(...answer.map((member) => ({ ...member, type }))),
      })),
    );
    queue.append({ observe: table.local.exchange((member) => member.type === type, members) });
  }
}
