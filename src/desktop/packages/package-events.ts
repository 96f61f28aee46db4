import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { projectOf, stageOf } from '@app/api/region-ids';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import type { PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { packageLists } from './package-lists';
import { placeSpotCheck } from './spot-check';

/** An event with which other pages ask for work on a region whose package is on the phone. */
export interface PackageEvent<Page = any> {
  name: 'measure:check:batch' | 'msg:item:click';
  isMeant: (event: any) => boolean;
  /** The business's name in the package lists. */
  business: string;
  /** What the user reads when the package is not on the phone. */
  missing: string;
  page: PageSource<Page>;
  toParams: (event: any, stage: PackageRegion, packages: LocalPackages) => Promise<NoInfer<Partial<Page>>>;
}

/** Checks the parameters against the page. */
const packageEvent = <Page>(event: PackageEvent<Page>): PackageEvent => event;

export const packageEvents: PackageEvent[] = [
  packageEvent({
    name: 'measure:check:batch',
    isMeant: ({ batchType }) => batchType === BatchType.ProcedureAcceptance,
    business: 'b16384',
    missing: '此项目未下载离线包不能直接抽验',
    page: () => import('@app/acceptance/entry/acceptance-batch-entry.page'),
    toParams: async (event, { id }, packages) => {
      const tree = await firstValueFrom(packages.getItem(id).regions.findAll());
      return { region: { id }, init: placeSpotCheck(event, tree) };
    },
  }),
  packageEvent({
    name: 'msg:item:click',
    isMeant: ({ action }) => action === 'problemoff',
    business: 'bOffline',
    missing: '未在问题关闭中下载本离线包数据',
    page: () => import('@app/problem/stage/problemproject.component'),
    toParams: async (event, region) => ({ region, init: event }),
  }),
];

/** The parameters of the page that the event asks for; nothing when it is not meant, or the package not on the phone. */
export async function findParams(
  api: Api,
  { isMeant, business, missing, toParams }: PackageEvent,
  event: { regionId: string },
): Promise<object | undefined> {
  if (!isMeant(event)) return undefined;
  const packages = await packageLists[business](api, Velmor.enterpriseId);
  const project = await firstValueFrom(packages.find(({ id }) => id === projectOf(event.regionId)));
  const stage = project?.children.find(({ id }) => id === stageOf(event.regionId));
  if (stage) return toParams(event, stage, packages);
  toast(missing);
  return undefined;
}
