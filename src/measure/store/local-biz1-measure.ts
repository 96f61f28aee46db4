/*
 * Adapts the shared measured points to the measurement of buildings: which regions and targets can
 * be chosen, who answers for the results and whether they are worth sending. Batches and finished
 * checks go out through `observe`, where the division of work is joined to them as they are read,
 * so the unit and team come from the division and not from the moment of measuring. `holdings` has
 * the last word on whether there is something ready.
 */
import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType, PointKind, type MatterRecord, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS, type LibraryRecord, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { PartnerType, type ProfessionDivision } from '@app/api/v2/organisation/partner.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { Holdings } from '@app/core/local/modules/local-biz-module';
import { SharedChecks } from '@app/core/local/modules/shared-checks';
import { LibraryTargetCtrl } from '@app/core/local/select/library-target-ctrl';
import type { SelectionPath } from '@app/core/local/select/selection-path';
import type { Task } from '@app/core/local/task-queue';
import { Velmor } from '@app/core/velmor';
import { needsValues } from '../formula/unfinished-points';
import { accountability, type WorkDivision } from './accountability';
import { LocalMeasuredPoints } from './local-measured-points';
import { LocalTargetFileContainers } from './local-target-file-containers';

/** Leaves out the targets that serve assessments alone. */
class MeasuredTargetCtrl extends LibraryTargetCtrl {
  override isVisible(target: LibraryTarget, regionPath?: SelectionPath<Region>, bid?: string): boolean {
    // A target without tags passes the first test, which leaves the decision to the base class.
    return !target.tags?.includes('评估专用') && super.isVisible(target, regionPath, bid);
  }
}

/** The actual measurement (实测实量) of buildings. */
export class LocalBiz1Measure extends LocalMeasuredPoints {
  /**
   * As a field this is set after super() returns and before the rest of the constructor runs, so
   * `this.checked` must come from the base class.
   */
  override readonly libraryTargetCtrl: LibraryTargetCtrl = new MeasuredTargetCtrl(this.checked);
  /** The attachments of targets, which tell how to measure. */
  readonly fileContailers = new LocalTargetFileContainers(this.api, this.enterpriseId, this.libType);

  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.Measurement;
    super(api, enterpriseId, regionId, type, 'biz1', type, RegionType.Project);
    this.libraries.name = '请选择指标';
    this.libraries.categories.name = '请选择分项';
    this.checkfull = true;
    this.config.checkedTarget = this.config.checkedRegion = '已测';
    // Without the units the upload could not tell which of them answers.
    this.config.constructionUser = true;
    this.loadLibraryRemarker = !this.identity.includes('wemba');
    this.matters.shared = new SharedChecks(this);
    this.config['select2:ignore:section'] = this.identity.includes('wemba');

    // The region type is tested first, so a caller's own test never sees a region of another type.
    // Without such a test the type alone decides.
    this.regions.filter = (test) => (region, index, all) => isMeasured(region) && (!test || test(region, index, all));

    // Batches are matched with construction partners alone, the checks below with all divisions.
    // The result is spread last: a unit that is found replaces the batch's own, an empty result
    // leaves the batch as it was.
    const constructors = ({ type }: ProfessionDivision) => type === PartnerType.Construction;
    this.batchs.observe = forkJoin([this.batchs.findAll(), this.division(constructors)]).pipe(
      map(([batches, division]) => batches.map((batch) => ({ ...batch, ...accountability(batch, division) }))),
    );
    this.matters.observe = forkJoin([this.finished(), this.division()]).pipe(
      map(([matters, division]) => matters.map((matter) => withAccountability(matter, division))),
    );
  }

  /** Targets that are measured at preset points get no others. */
  override whenSelected({ targets }: { targets: LibraryTarget[] }): void {
    // One target with the bit is enough to turn marking off. Missing `options` count as 0, and an
    // empty choice leaves marking on.
    this.config.mark = !targets.some(({ options = 0 }) => options & PRESET_POINTS);
  }

  override getDownloadTasks(): Task[] {
    return [...super.getDownloadTasks(), this.fileContailers.download()];
  }

  protected allTargets(): Observable<LibraryTarget[]> {
    return this.libraries.findAll().pipe(map((libraries) => libraries.flatMap(({ targets }) => targets)));
  }

  /** A choice in which nothing was measured is not worth an upload. */
  protected override holdings(): Observable<Holdings> {
    const isWorth = this.libraries
      .findAll()
      .pipe(concatMap((libraries) => this.hasValidMatters((point) => needsNoValue(point, libraries))));
    // The points are looked at only if `hasReady` is already true, so this step can lower it to
    // false but never raise it.
    return super
      .holdings()
      .pipe(concatMap((held) => (held.hasReady ? isWorth.pipe(map((hasReady) => ({ ...held, hasReady }))) : of(held))));
  }

  /**
   * The keys must match `WorkDivision`. The result comes once all four reads have completed, and
   * one failing read fails the whole. `test` narrows the professions only.
   */
  private division(test?: (division: ProfessionDivision) => boolean) {
    return forkJoin({
      professions: this.PartnerDivision.findAll(test),
      regions: this.regionDivides.findAll(),
      libraries: this.libraries.findAll(),
      units: this.constructionUser.findAll(),
    });
  }
}

function isMeasured({ regionType }: Region): boolean {
  const types = Velmor.config.get('measure:select:biz1')!;
  // True if the region type adds no bit to the setting: with types 6, a region type 2 gives 6 and
  // passes, while 8 gives 14 and fails.
  return (types | regionType) === types;
}

function needsNoValue({ dataType, libraryId, targetId }: TargetValuePoint, libraries: LibraryRecord[]): boolean {
  const target = libraries.find(({ id }) => id === libraryId)?.targets.find(({ id }) => id === targetId);
  // A target that is not found gives false unless the point is a record, since nothing is known of
  // what it needs.
  return dataType === PointKind.Record || (!!target && !needsValues(target));
}

/**
 * Each library and each target is resolved from its own `libraryId` and `regionId`, so targets of
 * one library can end up with different units. The matter passed in stays unchanged, as copies are
 * made at every level.
 */
function withAccountability(matter: MatterRecord, division: WorkDivision): MatterRecord {
  const libraries = matter.libraries.map((library) => ({
    ...library,
    ...accountability(library, division),
    targets: library.targets.map((target) => ({ ...target, ...accountability(target, division) })),
  }));
  return { ...matter, libraries };
}
