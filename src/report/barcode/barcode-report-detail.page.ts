/*
 * Shows a fixed table of equipment and the places where each type was found, with no request to a
 * server. The rows are built once per page by the equipment helper. The first column is plain
 * text, while the second is drawn by the template in the page, one line per place. The close
 * button asks about returning to the workbench, then announces the change and opens the desktop.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';
import { PageHeader } from '@app/widgets/page-header.component';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';

/**
 * Turns a map of places into rows. For '001' the first place, 1#楼3层 with 64, gets the id 001001
 * and the name 示范项目一期1#楼3层. Ids follow the order in which the places are written, so moving a
 * place changes its id. A place can occur only once per type, because it is a key of the object.
 */
const equipment = (id: string, name: string, places: Record<string, number>) => ({
  id,
  name,
  dangers: Object.entries(places).map(([place, frequency], index) => ({
    id: `${id}00${index + 1}`,
    name: `示范项目一期${place}`,
    frequency,
  })),
});

/** Where each type of equipment was found, and how often: a demonstration, the same in every enterprise. */
@Component({
  selector: 'barcode-report-detail',
  imports: [IonButton, IonContent, IonIcon, PageHeader, ReportCell, ReportTable],
  template: `
    <page-header title="设备明细（演示数据）">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="dataList">
        <ng-template reportCell="places" let-row>
          @for (place of row.dangers; track place.id) {
            <div class="place">
              <span>{{ place.name }}</span>
              <span>{{ place.frequency }}</span>
            </div>
          }
        </ng-template>
      </report-table>
    </ion-content>
  `,
  styles: `
    .place {
      display: grid;
      grid-template-columns: 3fr 1fr;
      padding-block: 8px;
    }
  `,
})
export default class BarcodeReportDetailComponent {
  /**
   * Passed on unchanged with the event. The report page opens this one without parameters, so the
   * tag is then undefined.
   */
  tag?: unknown;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * The ids of the types must differ, as those of the places are built from them. A count of 0 is
   * kept and shown like the others.
   */
  readonly dataList = [
    equipment('001', '电焊机', { '1#楼3层': 64, '1#楼5层': 21, '2#楼2层': 8, '3#楼1层': 0 }),
    equipment('002', '搅拌机', { '1#楼1层': 32, '2#楼1层': 12 }),
    equipment('003', '圆盘锯', { '2#楼4层': 16, '3#楼2层': 5 }),
    equipment('004', '气瓶', { '1#楼6层': 27, '3#楼3层': 3 }),
  ];
  /**
   * The cell name 'places' has to match the reportCell of the template above, which draws that
   * column. The row type names only what the text column reads.
   */
  readonly columns: ReportColumns<{ name: string }> = [
    { title: '设备类型', text: (row) => row.name },
    { title: '部位 / 次数', cell: 'places', width: 240 },
  ];

  appCenter(): void {
    // Nothing happens until askForWorkbench emits. The event then goes out before the desktop is
    // opened.
    askForWorkbench(this.dialogs).subscribe(() => {
      Velmor.events.emit('offline:changed:measure', { tag: this.tag });
      this.nav.openDesktop(0);
    });
  }
}
