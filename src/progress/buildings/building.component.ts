/*
 * Asks the server for the progress of the buildings in a region and lays them out to fill the
 * window. The loader turns the records into cells that already have a size and scale, which the
 * template wraps into rows. A tap on a cell opens the progress page of that building.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { ClosingHeader } from '../project/closing-header.component';
import { placeBuildings, type PlacedBuilding } from './building-layout';
import { JxdeBuildingComponent } from './jxde-building.component';

/**
 * In pixels, taken off the window's height before it is shared among the buildings.
 */
const HEADER = 48;
/**
 * The types are bit flags, so one request covers buildings and their floors.
 */
const TYPES = RegionType.Building | RegionType.Floor;

/** All buildings of a project or a stage side by side, each as high as it is built. */
@Component({
  selector: 'building-component',
  imports: [ClosingHeader, IonContent, JxdeBuildingComponent, LoadState],
  template: `
    <closing-header [title]="region.name" />
    <ion-content [class.plain]="!buildings.isEmpty">
      <div class="buildings">
        @for (building of buildings.value; track building.regionId) {
          <button (click)="goBuild(building)"><jxde-building-component [floor]="building" /></button>
        }
      </div>
      <load-state [of]="buildings" />
    </ion-content>
  `,
  styles: `
    .buildings {
      display: flex;
      flex-wrap: wrap;
      /* Fractions of a pixel must not push a row's last cell down. */
      margin-right: -1px;
    }
  `,
})
export default class BuildingComponent implements OnInit {
  /**
   * Has to be set before ngOnInit, as the request needs its regionId.
   */
  region!: { regionId: string; name: string; id?: string };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The window is measured when the records arrive. Turning the device later does not lay the
   * cells out again.
   */
  readonly buildings = loader(() => {
    const { regionId } = this.region;
    return listOf(
      this.api.reports.mainProgressEx(
        Velmor.enterpriseId,
        1,
        regionId,
        false,
        false,
        TYPES,
        BatchType.ProcedureAcceptance,
      ),
    ).pipe(map((records) => placeBuildings(records, window.innerWidth, window.innerHeight - HEADER)));
  }, []);

  /**
   * The loader is only defined above; nothing is requested until this call.
   */
  ngOnInit(): void {
    this.buildings.load();
  }

  /**
   * The report page is imported on the first tap, which keeps it out of this page's own code.
   */
  goBuild({ regionId: bid, regionName: name }: PlacedBuilding): void {
    this.nav.push(() => import('../mosaic/progress-mosaic-report.page'), { data: { bid, name } });
  }
}
