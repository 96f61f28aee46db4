/*
 * Fixes the settings with which the inherited list runs: piles, anchors and foundation pits as its
 * region types, and the region type kept. The behaviour lies in the base class, and the template
 * is a separate file.
 */
import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { ChooseList, type ChooseListVersion } from './choose-list';

/** The list of the work area with tags. */
@Component({
  selector: 'measure-choose-list',
  imports: [IonIcon, KeyboardComponent, LoadState],
  templateUrl: './choose-list.html',
  styleUrls: ['./search-field.css', './choose-list.css'],
})
export class MeasureChooseListComponent extends ChooseList {
  protected readonly version: ChooseListVersion = {
    regionTypes: [RegionType.Pile, RegionType.Anchor, RegionType.FoundationPit],
    keepsRegionType: true,
  };
}
