/*
 * Keeps the preset points of one package and sends them on upload. Libraries and targets are
 * narrowed to those with the preset option. The base class runs the transfer and calls the
 * overrides here, which make the table of points the one that is checked, uploaded and emptied.
 */
import { firstValueFrom, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { LocalTable } from '@app/core/local/local-table';
import { together, type Holdings } from '@app/core/local/modules/local-biz-module';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { LibraryTargetCtrl } from '@app/core/local/select/library-target-ctrl';
import type { SelectionPath } from '@app/core/local/select/selection-path';
import type { Task } from '@app/core/local/task-queue';
import { Velmor } from '@app/core/velmor';
import { LocalMeasurePoints } from '../store/local-measure-points';

/**
 * Tests one bit of the options; a target without options is not preset.
 */
const isPreset = ({ options = 0 }: LibraryTarget) => !!(options & PRESET_POINTS);

class PresetTargetCtrl extends LibraryTargetCtrl {
  /**
   * The option narrows the usual rule and doesn't replace it.
   */
  override isVisible(target: LibraryTarget, regionPath?: SelectionPath<Region>, bid?: string): boolean {
    return isPreset(target) && super.isVisible(target, regionPath, bid);
  }

  /**
   * Tags tell targets of the same name apart: "A" with the tags "B" reads "A(B)".
   */
  override name({ name, tags }: LibraryTarget): string {
    return tags ? `${name}(${tags})` : name;
  }
}

/** The preset points (预设点位) of a package: the places at which some targets are to be measured. */
export class MeasurePointCtrl extends LocalMeasure {
  /**
   * Field initialisers run after the base constructor, so what it sets can be used here and in the
   * next field.
   */
  override readonly libraryTargetCtrl: LibraryTargetCtrl = new PresetTargetCtrl(this.checked);
  readonly localMeasureGeo = this.guarded(
    new LocalMeasurePoints(this.api, this.regionId, Velmor.config.get('measure:point:checkextend')),
  );

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, BatchType.Measurement, 'points', 0, RegionType.Room);
    // A library needs just one preset target to be listed. A test passed by the caller must hold
    // as well.
    this.libraries.filter = (test) => (library, index, all) =>
      library.targets.some(isPreset) && (!test || test(library, index, all));
  }

  protected override beforeUpload(): Promise<void> {
    return this.localMeasureGeo.meet(this.outcome);
  }

  /**
   * The upload of the points is listed before the download, and both use the same outcome as
   * beforeUpload.
   */
  override getUploadTasks(): Task[] {
    return [this.localMeasureGeo.upload(this.outcome), this.measureGeo.download()];
  }

  protected override recordTables(): LocalTable<any>[] {
    return [this.localMeasureGeo];
  }

  protected override holdings(): Observable<Holdings> {
    // One point is enough to report something ready, so the table needn't be counted.
    return this.localMeasureGeo.find().pipe(map((point) => ({ ...together([]), hasReady: !!point })));
  }

  protected override async removeSent(): Promise<void> {
    await firstValueFrom(this.localMeasureGeo.removeSent());
  }

  /**
   * The base class removes its own records first; the points are discarded only if that succeeds.
   */
  protected override async removeRecords(): Promise<void> {
    await super.removeRecords();
    await this.localMeasureGeo.discard();
  }
}
