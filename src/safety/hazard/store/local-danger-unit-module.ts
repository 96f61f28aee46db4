/*
 * Adds three tables of people to a region's package: construction partners, supervision partners
 * and the enterprise's members. One list gathers them, and both the download tasks and the
 * clearing walk it after the inherited part. A subclass gets both by calling `super`.
 */
import { stageOf } from '@app/api/region-ids';
import type { EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';

/** The persons of an enterprise who can be named in a record. */
const MEMBER_TYPE = 6;

/** A package with the units and people of its region. */
export abstract class LocalDangerUnitModule extends LocalBizModule {
  readonly constructionUser = this.partnerUsers(stageOf(this.regionId), PartnerType.Construction);
  readonly superUser = this.partnerUsers(this.regionId, PartnerType.Supervision);
  readonly memberUer = this.table<EnterpriseMember>({
    table: `${this.model}Unit-memberuser_${this.regionId}-`,
    request: () => this.api.enterprises.members(this.enterpriseId, MEMBER_TYPE, null, 1, true),
  });

  /**
   * Has to stand below the three tables, because field initialisers run in written order. A table
   * left out here is neither downloaded nor cleared.
   */
  private readonly people = [this.constructionUser, this.superUser, this.memberUer];

  override getDownloadTasks(): Task[] {
    return [...super.getDownloadTasks(), ...this.people.map((table) => table.download())];
  }

  override async clear(): Promise<void> {
    await super.clear();
    for (const table of this.people) table.clear();
  }

  /**
   * `key` only names the table. The request asks for the stage's partners either way, so packages
   * of one stage name the same construction table.
   */
  private partnerUsers(key: string, type: number) {
    return this.table<PartnerUnit>({
      table: `${this.model}Unit-partneruser_${key}-${type}`,
      request: () => this.api.regions.partners(this.enterpriseId, stageOf(this.regionId), '', type, 'members;teams'),
    });
  }
}
