/*
 * Shows the hoisting machines of one engineering from the local table and opens the detail page of
 * the one tapped. The page creates the `LocalHoisting` of the region itself and passes the same
 * instance on, so both pages work on the same tables. Before a machine opens, `PackageTransfers`
 * is asked about its waiting confirmation.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { HoistingMachine } from '@app/api/v2/safety/hoisting.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { LocalHoisting } from './local-hoisting';

/**
 * The list is cut to `more.shown` rows, while `more-rows` is told the full length; both must go by
 * `machines.value`, or rows would stay out of reach.
 */
@Component({
  selector: 'hoisting-list',
  imports: [IonContent, LoadState, PageHeader, RefusedNote, MoreRows, SlicePipe],
  template: `
    <page-header [title]="region.name" />
    <ion-content>
      <div class="list">
        @for (machine of machines.value | slice: 0 : more.shown; track machine.id) {
          <button class="row arrow" (click)="gotodetails(machine)">
            <span class="text">
              名称: {{ machine.name }}
              <small>类型: {{ machine.libCategoryName }}</small>
              <small>设备备案号: {{ machine.machineNumber }}</small>
              <refused-note [records]="[machine.id]" />
            </span>
          </button>
        }
      </div>
      <more-rows #more [of]="machines.value.length" />
      <load-state [of]="machines" empty="该工程暂无起重机械" />
    </ion-content>
  `,
})
export default class HoistingListComponent implements OnInit {
  region!: { id: string; name: string };

  /**
   * Created in `ngOnInit`, because `region` has no value yet while the fields are initialised.
   */
  local!: LocalHoisting;
  /**
   * Reads `local` only when loading starts, which is why the field can be declared before `local`
   * exists.
   */
  readonly machines = loader(() => this.local.localHoistingRecord.findAll(), []);

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /**
   * The order matters: `load` runs the loader's function, and that needs `local`.
   */
  ngOnInit(): void {
    this.local = new LocalHoisting(this.api, Velmor.enterpriseId, this.region.id);
    this.machines.load();
  }

  /**
   * The detail page is pushed only when `unlessHeld` yields; a failure, also of reading the table,
   * goes to `notLoaded` and the list stays open.
   */
  gotodetails(machine: HoistingMachine): void {
    const { local } = this;
    this.transfers.unlessHeld(local, local.localHoistingRecordUp.get(machine.id)).subscribe({
      next: () => this.nav.push(() => import('./hoisting-detail.component'), { regions: machine, local }),
      error: notLoaded(),
    });
  }
}
