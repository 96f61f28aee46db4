import { forkJoin, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { isPicketCheck, picketTeamType } from '@app/core/inspections/picket-checks';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import type { PackageProject, PackageRegion } from '@app/core/local/packages/package.model';

export class LocalBizTypePackages extends LocalMeasurePackages<LocalBizType> {
  constructor(
    api: Api,
    enterpriseId: string,
    readonly type: number,
  ) {
    super(api, enterpriseId, `biz${type}`);
  }

  getItem(regionId: string, region?: PackageRegion): LocalBizType {
    return new LocalBizType(this.api, this.enterpriseId, regionId, this.type, region);
  }

  /** The project list offers an upload also for a check that still runs; it must not be told as done. */
  override upload(...[project, region, done, fail]: Parameters<LocalMeasurePackages<LocalBizType>['upload']>): void {
    const inspections = this.getItem(region.id, region);
    forkJoin([inspections.hasOffline(), inspections.running()]).subscribe({
      next: ([isWaiting, running]) => {
        if (isWaiting || !running.length) super.upload(project, region, done, fail);
        else fail({ msg: '检查尚未结束' });
      },
      error: fail,
    });
  }

  /** A picket team is offered the projects that it checks. */
  protected override queryServer(): Observable<PackageProject[]> {
    if (!isPicketCheck(this.type)) return super.queryServer();
    return this.api.safe.queryPicketCheckApp(this.enterpriseId, String(picketTeamType(this.type)));
  }
}
