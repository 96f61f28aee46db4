import { Component } from '@angular/core';
import { forkJoin, tap, type Observable } from 'rxjs';
import { onOnePath, parentOf } from '@app/api/region-ids';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { regionsOf, type PartnerUnit, type UnitDivision } from '@app/api/v2/organisation/partner.model';
import { PUBLIC_WORKS, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { selectedOf, type SelectionPath } from '@app/core/local/select/selection-path';
import { Velmor } from '@app/core/velmor';
import type { TreeItem } from '@app/widgets/tree/select-ctrl';
import { ANSWERING_UNIT } from '../store/accountability';
import type { BatchSelectEvent, RecentSelection, SelectionInit } from './batch-selection.model';
import { LibraryFirstPanel } from './library-first-panel';
import { acceptanceRegions, pathToRegion, type RegionNode } from './region-tree';
import { PANEL_PARTS } from './selection-panel';

/** The works that are chosen as a whole: their parts are picked on a drawing or in a list. */
const AREAS = PUBLIC_WORKS | RegionType.FoundationPit | RegionType.Municipal;

/** Asks for the library, the targets and the region of a procedure acceptance, and names the units that work there. */
@Component({
  selector: 'measure-batchs-select-2',
  imports: PANEL_PARTS,
  templateUrl: './selection-panel.html',
  styleUrl: './selection-panel.css',
})
export class RegionTargetSelectComponent extends LibraryFirstPanel {
  /** Targets are measured one at a time. */
  readonly hbNMeasure: unknown = Velmor.config.get('hb-no-measure');

  protected override readonly busyText = '当前录入未完成，请返回或确定后切换！';

  private units: PartnerUnit[] = [];
  private divisions: UnitDivision[] = [];

  /** Another name of `loadPanel`. */
  ngOnInit_load(): void {
    this.loadPanel();
  }

  override setInit(init: SelectionInit, then: () => void): void {
    const parentId = parentOf(init.regionId);
    const parent = selectedOf(pathToRegion(this.regions, parentId));
    const isPart = parent?.id === parentId && parent.regionType & AREAS;
    super.setInit(isPart ? { ...init, regionId: parentId } : init, then);
  }

  /** A region that repeats the names above it is named once. */
  override getFullName(path: SelectionPath<TreeItem>): string {
    const above = super.getFullName(path.slice(0, -1));
    const last = selectedOf(path);
    return last ? above + (last.name ?? '').replaceAll(above, '') : '';
  }

  protected defer(index: number): void {
    this.select(index);
    this.timers.later(50, () => (this.local.config.deferIndex = null));
  }

  protected override read(): Observable<unknown> {
    return forkJoin([this.local.constructionUser.findAll(), this.local.regionPartner.findAll(), super.read()]).pipe(
      tap(([units, divisions]) => Object.assign(this, { units, divisions })),
    );
  }

  protected override topRegions(regions: Region[]): RegionNode[] {
    return acceptanceRegions(regions, this.local.identity);
  }

  protected override pathTo(regionId: string): SelectionPath<RegionNode> {
    return pathToRegion(this.regions, regionId, RegionType.Basement);
  }

  protected override goesWithChosen(target: LibraryTarget): boolean {
    return !this.hbNMeasure && super.goesWithChosen(target);
  }

  /** The unit of a reopened choice stays chosen; otherwise the one that can answer for a batch is. */
  protected override completed(event: BatchSelectEvent): BatchSelectEvent {
    const covers = (division: UnitDivision) => regionsOf(division).some((id) => onOnePath(id, event.region.id));
    const units = this.units.filter(({ id }) => this.divisions.some((one) => one.id === id && covers(one)));
    const source = units.map(({ id, name, aliasName }) => ({ id, name, aliasName }));
    const recent = this.local.data as Partial<RecentSelection> | undefined;
    const before = recent?.id === `${event.region.id}_${event.library.id}` ? recent.tags?.contractor : undefined;
    const answering = units.find(({ partnerType }) => partnerType === ANSWERING_UNIT);
    const contractor = source.find(({ id }) => id === before?.id) ?? source.find(({ id }) => id === answering?.id);
    return { ...event, tags: { contractor, contractor_source: source } };
  }
}
