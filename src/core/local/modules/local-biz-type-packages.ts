/*
 * Makes the modules of one numeric business type for its region packages, and picks by that type
 * the server query that supplies the projects.
 */
import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalBizType } from './local-biz-type';
import { LocalMeasurePackages } from './local-measure-packages';
import type { PackageProject, PackageRegion } from './package.model';
import { isPicketCheck, picketTeamType } from './picket-checks';

export class LocalBizTypePackages extends LocalMeasurePackages<LocalBizType> {
  constructor(
    api: Api,
    enterpriseId: string,
    readonly type: number,
  ) {
    super(api, enterpriseId, `biz${type}`);
  }

  /**
   * Makes a new module on each call, so fields set on an earlier one for the same region do not
   * carry over.
   */
  getItem(regionId: string, region?: PackageRegion): LocalBizType {
    return new LocalBizType(this.api, this.enterpriseId, regionId, this.type, region);
  }

  /** A picket team is offered the projects that it checks. */
  protected override queryServer(): Observable<PackageProject[]> {
    if (!isPicketCheck(this.type)) return super.queryServer();
    return this.api.safe.queryPicketCheckApp(this.enterpriseId, String(picketTeamType(this.type)));
  }
}
