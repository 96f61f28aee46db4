/*
 * Shows the piles of one region and library as a list, and swaps in the drawing of the pile that
 * is tapped. `navData` has to be there before `ngOnInit`, which starts the loading. From then on
 * `showMap` and `pile` decide what is seen: a tap in the list sets both, and going back clears
 * only `showMap`.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { Pile } from '@app/api/v2/checks/pile.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { AcceptancePileListComponent } from './acceptance-pile-list.component';
import { PileDrawingDirective } from './pile-drawing.directive';

/** The piles of one row of the check summary. A tap on a pile shows it on its drawing. */
@Component({
  selector: 'acceptance-map',
  imports: [AcceptancePileListComponent, IonButton, IonContent, IonIcon, LoadState, PageHeader, PileDrawingDirective],
  template: `
    <page-header title="原位标注图" (back)="close()">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
      @if (showMap) {
        <ion-button (click)="showRecord()">验收记录</ion-button>
      }
    </page-header>
    <ion-content [scrollY]="false">
      <div class="page">
        <div class="region">{{ navData?.regionName }}</div>
        <div class="body">
          <load-state [of]="markers" empty="该部位没有标注的记录" />
          <acceptance-pile-list
            [hidden]="showMap || markers.isEmpty"
            [markers]="markers.value"
            (onSelected)="onSelected($event)"
          />
          @if (showMap && pile) {
            <div id="map" [pile-drawing]="pile"></div>
          }
        </div>
      </div>
    </ion-content>
  `,
  styles: `
    .page {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    .region {
      flex: none;
      min-height: 30px;
      padding: 4px var(--gap);
      background: #e3e7ec;
      font-size: 15px;
      line-height: 22px;
      text-align: center;
    }
    .body {
      position: relative;
      flex: 1;
      min-height: 0;
    }
    acceptance-pile-list[hidden] {
      display: none;
    }
  `,
})
export default class AcceptanceMapComponent implements OnInit {
  /** The row of the report. */
  navData?: { regionId: string; libraryId: string; regionName?: string };
  /**
   * While this is set the list is hidden but not destroyed, so it is still there with its state on
   * the way back. The list's own display rule would override the `hidden` attribute, which is why
   * the styles repeat it.
   */
  showMap = false;
  /**
   * Stays set after the drawing is closed, until the next tap replaces it. The drawing therefore
   * needs `showMap` as well.
   */
  pile?: Pile;

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  readonly markers = loader(() => {
    // The assertion holds for the load in `ngOnInit`, which runs only with `navData`.
    const { regionId, libraryId } = this.navData!;
    // The request knows only the region, so piles of other libraries are dropped here. An answer
    // of null counts as no piles, which leads to the empty text.
    return this.api.batchs
      .getRegionPointInfo(Velmor.enterpriseId, BatchType.ProcedureCheck, regionId)
      .pipe(map((piles: Pile[] | null) => (piles ?? []).filter((pile) => pile.libraryId === libraryId)));
  }, []);

  ngOnInit(): void {
    // Opened without a row, the page sends no request.
    if (this.navData) this.markers.load();
  }

  /**
   * The drawing's element is created when `showMap` turns true and removed when it turns false, so
   * each pile chosen from the list gets a new one.
   */
  onSelected(pile: Pile): void {
    this.pile = pile;
    this.showMap = true;
  }

  showRecord(): void {
    // The button for this appears only with the drawing, when `onSelected` has already set `pile`.
    this.nav.push(() => import('@app/acceptance/point-record/acceptance-records.page'), { navData: this.pile });
  }

  /** From the drawing back to the list, and from there to the report. */
  close(): void {
    if (this.showMap) this.showMap = false;
    else this.nav.close();
  }

  /**
   * Leaves from the list and from the drawing alike, without the step back that `close` takes.
   */
  appCenter(): void {
    this.nav.openDesktop();
  }
}
