import { Injectable, inject } from '@angular/core';
import { filter, firstValueFrom, lastValueFrom, Subject, type Observable } from 'rxjs';
import { NetworkService, NetworkState } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageProject, PackageRegion } from '@app/core/local/packages/package.model';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { isWholeAppKept } from '@app/platform/kept-build';
import { withReason } from '../sender';

interface Transfer {
  packages: LocalPackages<any>;
  region: PackageRegion;
  isDownload: boolean;
  /** What it does after the package has come. */
  last?: string;
}

/**
 * The downloads and uploads of region packages. They go on when the user leaves the page, and every page that shows the
 * package learns here how far they are. Each resolves to whether it succeeded, and has told the user.
 */
@Injectable({ providedIn: 'root' })
export class PackageTransfers {
  /** Names the business whose transfer has ended. */
  readonly ended = new Subject<string>();

  private readonly running = new Set<Transfer>();
  private readonly dialogs = inject(Dialogs);
  private readonly network = inject(NetworkService, { optional: true });

  get isBusy(): boolean {
    return this.running.size > 0;
  }

  /** How far the transfer of a package is, such as "40%"; nothing when none runs. */
  progress(packages: LocalPackages<any>, regionId: string): string | undefined {
    const transfer = this.find(packages, regionId);
    return transfer && (transfer.last || transfer.region.extends || '100%');
  }

  isDownloading({ model }: LocalPackages<any>): boolean {
    return [...this.running].some((transfer) => transfer.isDownload && transfer.packages.model === model);
  }

  /**
   * Whether a record that waits in this module can't be opened or deleted now; the user is told. An upload that runs may
   * have sent it already, and when it ends it takes the record and its photos away from under a form.
   */
  holds({ recordKeys }: LocalBizModule): boolean {
    const isHeld = [...this.running].some(
      ({ packages, region, isDownload }) =>
        !isDownload && packages.getItem(region.id, region).recordKeys.some((key: string) => recordKeys.includes(key)),
    );
    if (isHeld) toast('正在传输，请稍候');
    return isHeld;
  }

  /** For a form that goes on with what waits, if anything does: yields when it may open. */
  unlessHeld(local: LocalBizModule, waiting: Observable<unknown>): Observable<unknown> {
    return waiting.pipe(filter((record) => !record || !this.holds(local)));
  }

  /** Brings a package of the shown list to the phone. */
  download(packages: LocalPackages<any>, list: PackageProject[], region: PackageRegion): Promise<boolean> {
    return this.fetch(packages, region, (done, fail) => packages.download(list, region, done, fail));
  }

  /** Renews a package that is on the phone. */
  refresh(packages: LocalPackages<any>, region: PackageRegion): Promise<boolean> {
    return this.fetch(packages, region, (done, fail) => packages.reflash(region, (_, lacks) => done(lacks), fail));
  }

  /** Sends what was recorded in a package, and removes from the phone what has arrived. */
  async upload(
    packages: LocalPackages<any>,
    project: PackageProject | PackageRegion,
    region: PackageRegion,
    { done = '上传完成', failed = '上传失败' } = {},
  ): Promise<boolean> {
    let text = done;
    const isSent = await this.run({ packages, region, isDownload: false }, failed, async () => {
      // What surely goes nowhere must not count as sent, or it could no longer be deleted.
      if (this.network?.getStates() === NetworkState.None) throw { status: 0 };
      const sent = await this.send(packages, project, region);
      if (!sent) return false;
      const { module, isEmpty } = sent;
      try {
        await module.clearBatchs('sent');
      } catch (error) {
        Velmor.error()(error);
        text = '数据已送达，但手机存储空间不足，请清理后再次上传';
        return true;
      }
      if (await module.isDamaged()) text = '本机有记录已损坏，无法上传；其余记录已上传';
      else text = module.outcome.summary ?? (await module.whyHeld()) ?? (isEmpty ? '记录已删除' : done);
      return true;
    });
    if (isSent) toast(text);
    Velmor.events.emit('offline:refresh', {});
    return isSent;
  }

  private async fetch(
    packages: LocalPackages<any>,
    region: PackageRegion,
    begin: Parameters<typeof finished<string | undefined>>[0],
  ): Promise<boolean> {
    const transfer: Transfer = { packages, region, isDownload: true };
    let text = `${region.aliasName || region.name}已下载`;
    const hasCome = await this.run(transfer, '发生错误', async () => {
      text = (await finished(begin)) ?? text;
      // Soon after the first sign-in, the pages that work on the package may still be coming down.
      transfer.last = '保存应用';
      if (!(await isWholeAppKept())) text = '离线包已下载，但应用未能完整保存，请在有网络时刷新离线包';
    });
    if (hasCome) toast(text);
    return hasCome;
  }

  /** Yields nothing when the user is asked something first and gives the upload up. */
  private async send(
    packages: LocalPackages<any>,
    project: PackageProject | PackageRegion,
    region: PackageRegion,
    isEmpty = false,
  ): Promise<{ module: LocalBizModule; isEmpty: boolean } | undefined> {
    try {
      const module = await finished<LocalBizModule>((...ends) => packages.upload(project, region, ...ends));
      return { module, isEmpty };
    } catch (failure) {
      if (!(failure instanceof UploadQuestion)) throw failure;
      const isYes = await lastValueFrom(this.dialogs.yesOrNo(failure.text, failure.yes), { defaultValue: undefined });
      const answer = isYes === undefined ? undefined : failure.answers[isYes ? 'yes' : 'no'];
      if (!answer) return undefined;
      await answer();
      // The user may have deleted all that waited.
      const isLeft = await firstValueFrom(packages.getItem(region.id, region).hasOffline());
      return this.send(packages, project, region, !isLeft);
    }
  }

  private find({ model }: LocalPackages<any>, regionId: string): Transfer | undefined {
    return [...this.running].find(({ packages, region }) => packages.model === model && region.id === regionId);
  }

  /** One transfer of a package or its tables at a time: two would send its records twice. The work answers false when it is given up. */
  private async run(transfer: Transfer, failure: string, work: () => Promise<unknown>): Promise<boolean> {
    const { packages, region } = transfer;
    if (this.find(packages, region.id)) return false;
    if (!transfer.isDownload && this.isBusy && this.holds(packages.getItem(region.id, region))) return false;
    this.running.add(transfer);
    try {
      return (await work()) !== false;
    } catch (error) {
      Velmor.error()(error);
      toast(withReason(failure, error));
      return false;
    } finally {
      this.running.delete(transfer);
      this.ended.next(packages.model);
    }
  }
}

function finished<Result>(begin: (done: (result: Result) => void, fail: (error: unknown) => void) => void) {
  return new Promise<Result>((resolve, reject) => begin(resolve as (result: Result) => void, reject));
}
