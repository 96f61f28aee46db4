/*
 * Fits the shared work area to measurements: it picks the selection panel from the business's
 * config, says whether parts are listed, and prepares the records of a choice. WorkArea drives it,
 * calling opened() after building the records and before storing and announcing them.
 */
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { Component, type Type } from '@angular/core';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { isAbandoned } from '../formula/unfinished-points';
import { MeasureChooseListV1Component } from '../choose-list/measure-choose-list-v1.component';
import { MeasureBatchsMapV1Component } from '../editor/measure-batchs-map-v1.component';
import { MeasureBatchsForms } from '../forms/measure-batchs-forms.component';
import { MeasureBatchsSelect1Component } from '../select/measure-batchs-select-1.component';
import { MeasureBatchsSelect2Component } from '../select/measure-batchs-select-2.component';
import { MeasureBatchsSelectGroupsComponent } from '../select/measure-batchs-select-groups.component';
import type { SelectionPanel } from '../select/selection-panel';
import { AreaSelect } from './area-select.directive';
import type { ChoiceRecords } from './choice-records';
import { WorkArea } from './work-area';

/** The work area of the actual measurement and of the safety measurement. */
@Component({
  selector: 'measure-batchs',
  imports: [
    AreaSelect,
    EmptyState,
    MeasureBatchsForms,
    MeasureBatchsMapV1Component,
    MeasureChooseListV1Component,
    NgComponentOutlet,
    NgTemplateOutlet,
  ],
  templateUrl: './work-area.html',
  styleUrl: './work-area.css',
})
export class MeasureBatchsComponent extends WorkArea {
  /**
   * With both switches on, select1 wins; with neither, the second panel is used.
   */
  get selectType(): Type<SelectionPanel> {
    const { select1, selectGroups } = this.local.config;
    if (select1) return MeasureBatchsSelect1Component;
    return selectGroups ? MeasureBatchsSelectGroupsComponent : MeasureBatchsSelect2Component;
  }

  /**
   * The type is tested as bits, so either one is enough. Before the first choice there are no
   * records, the type counts as 0 and nothing is listed.
   */
  get hasListedParts(): boolean {
    return !!((this.records?.regionType ?? 0) & (RegionType.Pile | RegionType.Anchor));
  }

  protected opened({ regionType, data }: ChoiceRecords): void {
    // The chosen targets decide which points are dropped. This has to happen here, because
    // WorkArea stores the records right afterwards.
    const drops = isAbandoned(data.event.targets);
    for (const target of data.targetValues) target.values = target.values.filter((point) => !drops(point));
    // An anchor is listed too, but its search stays closed at first.
    this.showSearch = regionType === RegionType.Pile;
  }
}
