/*
 * Shows which building a page is about and lets the user pick another. The title button opens a
 * popover with the buildings, and the one picked there goes out through `buildingChange`. Nothing
 * here stores that choice, so the title changes only once the parent binds the new building back
 * in.
 */
import { Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '../page-header.component';
import { ChoicePopoverPage } from '../popover/choice-popover.page';
import { TitleChoice } from '../title-choice.component';

export interface NamedBuilding {
  id: string;
  name: string;
}

/** The header of a page about one building: its title chooses another, and its content becomes the buttons at the end. */
@Component({
  selector: 'building-header',
  imports: [IonButton, IonIcon, PageHeader, TitleChoice],
  template: `
    <page-header>
      <ion-button startButtons aria-label="关闭" (click)="nav.popTo(0)">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
      <button titleContent titleChoice aria-haspopup="listbox" [disabled]="!buildings.length" (click)="choose($event)">
        {{ building?.name ?? (buildings.length ? '请选择楼栋' : title) }}
      </button>
      <ng-content />
    </page-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class BuildingHeader<Building extends NamedBuilding> {
  /** Stands there until the buildings have come. */
  @Input() title = '';
  /**
   * While this is empty the title button is disabled and shows `title` if no building is set.
   */
  @Input({ required: true }) buildings: Building[] = [];
  /**
   * Its name wins over both other texts; without it, a filled list gives the prompt 请选择楼栋.
   */
  @Input() building?: Building;
  @Output() readonly buildingChange = new EventEmitter<Building>();

  protected readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * Hands the popover the whole list and the current building, and emits what comes back as the
   * page's own `Building` type.
   */
  protected choose(event: Event): void {
    this.dialogs
      .popover<ChoicePopoverPage, Building>(event, ChoicePopoverPage, { items: this.buildings, item: this.building })
      .subscribe((building) => this.buildingChange.emit(building));
  }
}
