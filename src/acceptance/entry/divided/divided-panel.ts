/*
 * Gives check panels their choice of unit and team, the range of the batch and a photo count.
 * readUnits() builds the choice for the place that placeOf() takes from an entry, but does not
 * store it: the subclass has to put it in `units`, from where the head rows read it.
 */
import { Directive } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { firstValueFrom } from 'rxjs';
import { toast } from '@app/core/toast';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { rangeText } from '@app/measure/checks/batch/batch-range';
import { KeypadPanel } from '@app/measure/checks/panel/keypad-panel';
import { PanelFields } from '@app/measure/checks/panel/panel-fields.component';
import { PanelKeys } from '@app/measure/checks/panel/panel-keys.component';
import { PanelRow } from '@app/measure/checks/panel/panel-row.directive';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { CheckboxControl } from '@app/widgets/form/checkbox-control.component';
import { chooseRange } from '../choosers/choose-range';
import { BatchChoice } from '../lists/batch-choice.component';
import { DividedHead } from './divided-head.component';
import { DividedSummary } from './divided-summary.component';
import { UnitChoice, type WorkPlace } from './unit-choice';

/** What the screens of these panels have in common. */
export const DIVIDED_PARTS = [
  BatchChoice,
  CheckboxControl,
  DividedHead,
  DividedSummary,
  ImagesCameraComponent,
  IonButton,
  PanelFields,
  PanelKeys,
  PanelRow,
];

/** A check panel whose unit and team follow from how the package divides the work. */
@Directive()
export abstract class DividedPanel extends KeypadPanel {
  units!: UnitChoice;
  /** How many photos the open batch has. */
  imageNumber = 0;

  get range(): string {
    // With no batch open, this asks for the text of an undefined range over no regions.
    return rangeText(this.entry?.batch.batchRegionShipsDto, this.entry?.batchRang ?? []);
  }

  get canChooseRange(): boolean {
    return !this.isReview;
  }

  chooseBatchRange(): void {
    // The choice is written into the open entry's batch, so `range` shows it at the next rendering
    // without further work here.
    if (this.entry && this.canChooseRange) chooseRange(this.nav, this.entry).subscribe();
  }

  imagesLength(count: number): void {
    this.imageNumber = count;
  }

  /** The divisions are read for each batch: the panel outlives a change of place. */
  protected async readUnits(place: WorkPlace, partners: 'all' | 'working'): Promise<UnitChoice> {
    const { config, regionPartner, construction } = this.local;
    // With `ignoreteam` the units come from the partners of the region, and `partners` says which
    // of them count; otherwise they come from the teams, and that argument has no effect.
    const units = config.ignoreteam
      ? UnitChoice.ofPartners(await firstValueFrom(regionPartner.findAll()), place, partners)
      : UnitChoice.ofTeams(await firstValueFrom(construction.findAll()), place);
    // An empty choice is reported but still returned, so callers must cope with one that has no
    // units.
    if (!units.construtorUnits.length)
      toast(config.ignoreteam ? '当前部位及工序未配置施工单位，无法录入!' : '当前部位及工序未配置施工班组，无法录入!');
    return units;
  }

  protected placeOf({ selection: { event } }: BatchEntry): Required<WorkPlace> {
    return { regionId: event.region.id, libraryId: event.library.id };
  }

  protected override keptPoints(): number {
    return 0;
  }

  protected override shut(): void {
    super.shut();
    // Otherwise the next batch would begin with the photo count of the one just closed.
    this.imageNumber = 0;
  }
}
