/*
 * Turns the selection of libraries and targets into one of units and groups, and derives the ids
 * of batches and checks from that choice. Choosing a unit loads the groups into `groups`, from
 * which the target column is then served; the chosen unit is kept in `unit` until target values
 * are made. Since a check's id contains the day, points left half done would stay behind under an
 * old id, so `takeOver` moves them into today's check.
 */
import dayjs from 'dayjs';
import { firstValueFrom, map, of, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryNode } from '@app/api/library-tree';
import {
  BatchType,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type Responsibility,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryCategory, LibraryTarget } from '@app/api/v2/checks/library.model';
import { regionsOf, type UnitDivision } from '@app/api/v2/organisation/partner.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { LocalTarget } from '@app/core/local/models/checks/local-target';
import { byMarkerAndTarget, joinedCheck } from '@app/core/local/modules/joined-check';
import { measuredMatter } from '@app/core/local/modules/measured-matter';
import { SharedChecks } from '@app/core/local/modules/shared-checks';
import type { Place, Subject, Targets } from '@app/core/local/modules/measure-records';
import type { LibraryTreeNode } from '@app/core/local/select/library-category-ctrl';
import { selectedOf, type SelectionPath } from '@app/core/local/select/selection-path';
import type { Task } from '@app/core/local/task-queue';
import { hashStr } from '@app/core/values/hash-str';
import { ALL_LIBRARIES, DRAWING_REGIONS } from './local-biz512';
import { LocalMeasuredPoints } from './local-measured-points';

/** A unit in the place of a library: `categoryId` is the unit's id, the children are its regions. */
interface UnitNode {
  /**
   * The same for every unit, namely `ALL_LIBRARIES`, so it cannot tell two units apart; use
   * `categoryId` for that.
   */
  id: string;
  name: string;
  categoryId: string;
  children: { id: string }[];
}

/** The targets that share an `extend`. */
type TargetGroup = LibraryTarget & { children?: LibraryTarget[] };

/** How many targets of a formula may be chosen before no other can be; formulas that are missing allow one. */
const choicesByFormula: Record<number, number> = { 1: 100, 2: 2, 4: 1, 8: 2, 16: 2 };

/**
 * The safety measurement (安全实测): the units of a region take the place of the libraries, and the targets come in
 * groups. It shares its package and its tables with the safety inspection.
 */
export class LocalBiz512Measure extends LocalMeasuredPoints {
  readonly localTarget = new LocalTarget(this.api, this.enterpriseId, ALL_LIBRARIES, this.libType);

  /**
   * Empty until `loadGroups` has run, and replaced as a whole each time it runs.
   */
  private groups: TargetGroup[] = [];
  /**
   * Set by `whenSelected` and read by `newTargetValue`, which is not given the unit.
   */
  private unit?: Subject;

  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.SafetyMeasurement;
    super(api, enterpriseId, regionId, BatchType.SafetyInspection, 'biz512', type, RegionType.Project);
    this.libraries.name = '请选择指标';
    this.libraries.categories.name = '请选择分项';
    Object.assign(this.config, { changeCategries: false, showCameraInTogger: true, selectGroups: true });

    // What the safety inspection needs of a download.
    this.config.constructionUser = true;
    // Adds its bits to the region types that the base class has set, instead of replacing them.
    this.drawings.regionType |= DRAWING_REGIONS;
    this.shareTables();
    this.matters.shared = new SharedChecks(this);
    // Nothing is joined here, because batches and target values already get their unit when they
    // are created.
    this.matters.observe = this.finished();

    this.offerUnits();
    this.offerGroups();
  }

  protected allTargets(): Observable<LibraryTarget[]> {
    // The libraries cannot supply the targets, since units stand in their place.
    return this.localTarget.findAll();
  }

  override getDownloadTasks(): Task[] {
    return [...super.getDownloadTasks(), this.localTarget.download()];
  }

  override whenSelected({ library }: { library: Subject }): void {
    // Must happen before the first target value is made, or that value gets no unit.
    this.unit = library;
  }

  /** A unit stays chosen as long as it works on the region. */
  override whenChangeRegion(regions?: SelectionPath<Region>, units?: SelectionPath<LibraryTreeNode>): boolean {
    // True as well if no region or no unit is selected, since `worksOn` is then false.
    return !worksOn(selectedOf(units), regions);
  }

  /** One batch for each region, unit and group of targets. */
  override getBatchId(region: Place, unit: Subject, targets?: Targets): string {
    // The unit goes in by `idOf`, as its plain `id` would give all units of a region the same
    // batch. The first target is enough to name the group.
    return hashStr(`${this.model}-${region.id}-${idOf(unit)}-${groupOf(targets)}`);
  }

  /** One check of it for each role and day. */
  override getMatterId(region: Place, unit: Subject, targets?: Targets, roleType?: number): string {
    // The local day is part of the id, so the same choice leads to a new check after midnight.
    // `goesOn` draws the line at the same point.
    const today = dayjs().format('YYYY-M-D');
    return hashStr(`${this.model}-${region.id}-${idOf(unit)}-${roleType}-${groupOf(targets)}-${today}`);
  }

  override goesOn({ checkedDate }: MatterRecord): boolean {
    return dayjs().isSame(checkedDate, 'day');
  }

  /** Points that were begun on another day and not finished go on in today's check. The rest keeps its day, and can be sent. */
  override async takeOver(batchId: string, id: string): Promise<void> {
    const { matters, isBegun } = await this.halfMeasured();
    // Today's check is left out, as its points are already where they belong. With nothing
    // earlier, no table is written.
    const earlier = matters.filter((matter) => matter.batchId === batchId && !this.goesOn(matter));
    if (!earlier.length) return;
    // Used only if today's check is not stored yet. It takes its general data from the first
    // earlier check but starts without libraries, which are joined in below.
    const begun = { ...earlier[0], id, checkedDate: new Date().toISOString(), libraries: [] };
    const today = (await firstValueFrom(this.matters.get(id))) ?? begun;
    const joined = earlier.reduce((check, matter) => {
      const { libraries } = measuredMatter(matter, { drops: (point) => !isBegun(point) });
      return joinedCheck(
        check,
        libraries.map((library) => ofCheck(library, id)),
        byMarkerAndTarget,
      );
    }, today);
    // The same test as above, reversed, so a point goes either into today's check or stays with
    // its old one. Of three points with one begun, that one moves and two stay.
    const rest = earlier.map((matter) => measuredMatter(matter, { drops: isBegun }));
    const ids = new Set([id, ...earlier.map((matter) => matter.id)]);
    // An earlier check with no libraries left is not kept. Its id is still in `ids`, so the
    // exchange takes it out along with the others, in the same step that brings in the joined
    // check.
    const kept = [...rest.filter(({ libraries }) => libraries.length), joined];
    await firstValueFrom(this.matters.local.exchange((matter) => ids.has(matter.id), kept));
  }

  override newBatch(region: Place, unit?: Subject, targets?: Targets): BatchRecord {
    // The library fields are taken off because the library here is really a unit, which
    // `answering` records under its own fields instead.
    const { libraryId, libraryName, batchNo, ...batch } = super.newBatch(region, unit, targets);
    return { ...batch, ...answering(unit), tags: groupOf(targets) };
  }

  override newMatter(batchId: string, region: Place, unit?: Subject, targets?: Targets, roleType = 0): MatterRecord {
    const { batchTimes, ...matter } = super.newMatter(batchId, region, unit, targets, roleType);
    return { ...matter, tags: groupOf(targets) };
  }

  override newTargetValue(library: LibraryValueRecord, region: Place, targetId: string): TargetValueRecord {
    // The unit is written onto the very object that the base class returns, not onto a copy, so
    // other references to it see the unit too.
    return Object.assign(super.newTargetValue(library, region, targetId), answering(this.unit));
  }

  private offerUnits(): void {
    this.libraries.categories.findAll = () =>
      this.regionPartner.findAll().pipe(map((units) => units.map(toUnitNode) as unknown as LibraryCategory[]));
    this.libraryCategoryCtrl.isVisible = worksOn;
    // A node without `categoryId` is no unit and simply shows its own children. For a unit the
    // answer is null, so its regions are not offered as a further level; loading the groups is the
    // side effect that matters, and it needs a selected region.
    this.libraryCategoryCtrl.getChildren = (node, regions) => {
      if (!idOf(node)) return of(node.children as LibraryTreeNode[]);
      return node.children?.length && selectedOf(regions) ? this.loadGroups(node.id).pipe(map(() => null)) : of(null);
    };
  }

  private offerGroups(): void {
    // Reads the field on each call, so groups that are loaded later are found.
    this.libraries.getTargets = () => this.groups;
    // A column of groups allows a single choice, a column of targets several.
    this.libraryTargetCtrl.isMultiple = (column?: TargetGroup[]) => !column?.[0]?.children;
    // `path[1]` holds the chosen targets, below their group. Groups, selected targets and a column
    // without a choice stay open. After that the first chosen target fixes the formula, and a
    // formula without an entry closes the rest at once.
    this.libraryTargetCtrl.isDisabled = (target: TargetGroup, isSelected, path) => {
      const chosen = path?.[1];
      if (target.children || isSelected || !chosen?.length) return false;
      const limit = choicesByFormula[target.formula];
      return target.formula !== chosen[0].formula || limit === undefined || chosen.length > limit;
    };
  }

  /**
   * Groups follow the order in which each `extend` first appears: targets with A, B, A give group
   * A with the first and third, then B with the second. `tap` fills the field before the result is
   * passed on, so the groups are there when `getChildren` answers.
   */
  private loadGroups(libraryId: string): Observable<unknown> {
    const groupsOf = (targets: LibraryTarget[]) =>
      [...new Set(targets.map(({ extend }) => extend))].map((extend) => ({
        id: extend ?? '',
        name: extend || '其它',
        formula: 0,
        children: targets.filter((target) => target.extend === extend).map((target) => ({ ...target, libraryId })),
      }));
    return this.localTarget.findAll().pipe(tap((targets) => (this.groups = groupsOf(targets))));
  }
}

const toUnitNode = ({ id, name, contractCode, ...unit }: UnitDivision): UnitNode => ({
  id: ALL_LIBRARIES,
  name: contractCode ? `${name}(${contractCode})` : name,
  categoryId: id,
  children: regionsOf(unit).map((regionId) => ({ id: regionId })),
});

/**
 * A region fits if its id begins with one of the unit's region ids: a unit on '01.02' works on
 * '01.02.03', but one on '01.02.03' does not show up for '01.02'.
 */
function worksOn(unit: LibraryTreeNode | undefined, regions?: SelectionPath<Region>): boolean {
  const region = selectedOf(regions);
  return !!region && !!unit?.children?.some(({ id }) => region.id.startsWith(id));
}

/**
 * The check's id is repeated in the library, its targets and their points, so all three levels
 * have to change together. Copies are made, and the points keep their other fields.
 */
const ofCheck = (library: LibraryValueRecord, matterId: string): LibraryValueRecord => ({
  ...library,
  matterId,
  targets: library.targets.map((target) => ({
    ...target,
    matterId,
    values: target.values.map((point) => ({ ...point, matterId })),
  })),
});

const idOf = (unit: Subject) => (unit as LibraryNode | undefined)?.categoryId;

/**
 * Undefined for no targets or an empty list. It relies on the chosen targets coming from one
 * group.
 */
const groupOf = (targets: Targets) => (targets as LibraryTarget[] | undefined)?.[0]?.extend;

const answering = (unit: Subject): Responsibility => ({
  accountabilityUnitId: idOf(unit),
  accountabilityUnitName: unit?.name,
});
