import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import type { MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { AwaitsFile } from '@app/core/local/modules/local-biz-module';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { isValue, measuredMatter } from '@app/core/local/modules/measured-matter';
import { findRegionPath, pathName } from '@app/widgets/offline/records/recorded-items';
import { isUnfinished } from '../formula/unfinished-points';

/**
 * A business that measures points on drawings. Unfinished points are not sent, since the server would count them as
 * passed; a check that has some stays on the phone, where they can be gone on with.
 */
export abstract class LocalMeasuredPoints extends LocalMeasure {
  /** All that can be measured. */
  protected abstract allTargets(): Observable<LibraryTarget[]>;

  /** The checks as they can be sent. */
  protected finished(): Observable<MatterRecord[]> {
    return this.pointTest().pipe(
      map(([matters, drops]) =>
        matters.map((matter) => measuredMatter(matter, { drops })).filter(({ libraries }) => libraries.length),
      ),
    );
  }

  protected override isOnlyChosen(matter: MatterRecord): boolean {
    return !this.flatMatterChildCollection(matter).values.length;
  }

  override async whyHeld(): Promise<string | undefined> {
    const [{ matters }, regions] = [await this.halfMeasured(), await firstValueFrom(this.regions.findAll())];
    if (!matters.length && !(await this.hasHeldCheck())) return undefined;
    const places = matters.map(({ regionId }) => pathName(findRegionPath(regionId, regions)));
    return `${[...new Set(places)].join('、')}有测量点未录完，补录后才能上传`;
  }

  protected override async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    const begun = await this.begun();
    await super.removeSent((keys) => awaitsFile(keys) || keys.some((key) => begun.has(key)));
  }

  /** The checks with a point that was begun and not finished. */
  private async begun(): Promise<Set<string>> {
    return new Set((await this.halfMeasured()).matters.map(({ id }) => id));
  }

  protected async halfMeasured() {
    const [matters, isOpen] = await firstValueFrom(this.pointTest());
    const isBegun = (point: TargetValuePoint) => isOpen(point) && !!point.values?.some(isValue);
    const hasBegun = (matter: MatterRecord) => this.flatMatterChildCollection(matter).values.some(isBegun);
    return { matters: matters.filter(hasBegun), isBegun };
  }

  private pointTest() {
    return forkJoin([
      this.matters.findAll(),
      this.allTargets().pipe(map((targets) => isUnfinished(targets, this.checkfull))),
    ]);
  }
}
