import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { PILES_AND_PITS } from '@app/api/v2/organisation/region.model';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { GroupUnitSelectService } from '@app/widgets/people/group-unit-select.service';
import { MeasureChooseListComponent } from '../choose-list/measure-choose-list.component';
import { MeasureBatchsMapComponent } from '../editor/measure-batchs-map.component';
import { MeasureBatchsForms } from '../forms/measure-batchs-forms.component';
import type { SelectedUnit, SelectionTags } from '../select/batch-selection.model';
import { RegionTargetSelectComponent } from '../select/region-target-select.component';
import { applyTags, type UnitTag } from './apply-tags';
import { AreaSelect } from './area-select.directive';
import type { ChoiceRecords } from './choice-records';
import { ContractorStrip } from './contractor-strip.component';
import { rememberTags } from './recent-selections';
import { WorkArea } from './work-area';

/** The work area of the procedure acceptance: its records also name the units that answer for them. */
@Component({
  selector: 'measure-batchs',
  imports: [
    AreaSelect,
    EmptyState,
    MeasureBatchsForms,
    MeasureBatchsMapComponent,
    MeasureChooseListComponent,
    NgComponentOutlet,
    NgTemplateOutlet,
  ],
  templateUrl: './work-area.html',
  styleUrl: './work-area.css',
})
export class MeasureBatchsTagsComponent extends WorkArea {
  tags?: SelectionTags;
  readonly selectType = RegionTargetSelectComponent;
  override readonly strip = ContractorStrip;

  private readonly nav = inject(Navigator);

  constructor() {
    super();
    listen('map:save:matters', () => this._set());
  }

  get unitTool(): GroupUnitSelectService {
    return new GroupUnitSelectService(this.nav, this.local);
  }

  get hasListedParts(): boolean {
    return !this.dz() && !!((this.records?.regionType ?? 0) & PILES_AND_PITS);
  }

  /** The tenant that finds its piles on the drawing, not in a list. */
  dz(): boolean {
    return Velmor.identity.includes('plumo');
  }

  hasMarker(): boolean {
    return !!this.map?.markers.length;
  }

  /** Writes the tags into the records of the choice. */
  _set(cleared?: UnitTag[]): void {
    if (this.tags && this.data) applyTags(this.data, this.tags, cleared);
  }

  /** Lets the user choose one of the tags. */
  open(title: string, key: UnitTag, current: SelectedUnit | undefined, source: SelectedUnit[]): void {
    const { tags, records, local } = this;
    this.unitTool._simpleSelect(title, source, current?.id).subscribe(([unit]) => {
      if (!tags || !records || records !== this.records) return;
      // A team belongs to its unit.
      const losesTeam = key === 'contractor' && unit?.id !== records.data.batch.accountabilityUnitId;
      if (losesTeam) tags.team = undefined;
      tags[key] = unit;
      this._set(losesTeam ? [key, 'team'] : [key]);
      records.store().catch(notSaved());
      rememberTags(local, tags).subscribe({ error: Velmor.error() });
    });
  }

  protected opened({ data: { event, matter }, isNew }: ChoiceRecords): void {
    const tags = (this.tags = event.tags);
    const storedUnit = matter.libraries[0]?.accountabilityUnitId;
    // Where a check panel keeps the batches, the stored one is only the first of them.
    if (isNew || !this.local.config.saveBatchsAndMatter) this._set();
    else if (tags) tags.contractor = tags.contractor_source.find(({ id }) => id === storedUnit);
    this.showSearch = this.hasListedParts;
  }
}
