/*
 * Shows the form data and the accepted steps of one point in two tabs. The caller has to set the
 * point before the page initialises, because that is when the load begins and reads its ids. One
 * load fetches the form and the library's targets together and turns them into the two lists, so
 * changing tabs sends no request from here. The header leads on to the map of the point or, after
 * a question, back to the workbench.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { Pile } from '@app/api/v2/checks/pile.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { basicInformation } from './basic-information';

/**
 * The numbers only identify the tabs. Their order on the screen is that of the `tabs` list, where
 * Basic comes first.
 */
const Tab = { Accepted: 1, Basic: 2 } as const;

/** What was recorded of one point, such as a pile: its data, and its accepted steps with their photos. */
@Component({
  selector: 'acceptance-records',
  imports: [ImagesCameraComponent, IonButton, IonContent, IonIcon, LoadState, PageHeader, StateTabs],
  template: `
    <page-header [title]="navData.name || '验收记录'">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
      <ion-button (click)="showMap()">原位图</ion-button>
    </page-header>
    <state-tabs [tabs]="tabs" [value]="infor" (selected)="infor = $event.value" />
    <ion-content>
      @let fields = record.value.basicInformation;
      @let steps = record.value.dataList;
      @if (infor === Tab.Basic) {
        <div class="list">
          @for (field of fields; track $index) {
            <div class="field">
              <span>{{ field.name }}</span>
              <span>{{ field.text }}</span>
            </div>
          }
        </div>
      } @else if (steps.length) {
        <div class="sub-title">工序信息</div>
        @for (step of steps; track step.group) {
          <div class="step">
            {{ step.name }}
            <images-camera [group]="step.group" [isView]="true" />
          </div>
        }
      }
      <load-state [of]="record" [isEmpty]="!(infor === Tab.Basic ? fields : steps).length" empty="暂无数据" />
    </ion-content>
  `,
  styles: `
    .step {
      display: grid;
      gap: 8px;
      padding: 12px var(--gap);
      border-bottom: 1px solid var(--line);
      background: var(--surface);
    }
  `,
})
export default class AcceptanceRecordsComponent implements OnInit {
  /**
   * Must be there before `ngOnInit`: the load takes the region, point, library and target ids from
   * it.
   */
  navData!: Pile;
  /** Goes along with the event that tells of the way back to the workbench. */
  tag?: unknown;

  /**
   * A template reaches members of its class but no constants of the module, hence this field.
   */
  protected readonly Tab = Tab;
  readonly tabs = [
    { name: '基本信息', value: Tab.Basic },
    { name: '验收信息', value: Tab.Accepted },
  ];
  /** The open tab. */
  infor: 1 | 2 = Tab.Accepted;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * The second argument has the shape of a loaded record with both lists empty, as the template
   * reads their lengths without a guard.
   */
  readonly record = loader(
    () => {
      // `forkJoin` answers once both requests have completed, and if one fails neither tab gets
      // data. Of several forms the first is used. A target becomes a step if the point names its
      // id, so a point without `targetIds` has no steps. The photo group joins region, target and
      // point: R, T and P give `inspection-att-R-T-P`, which also keeps the steps apart in the
      // template's loop.
      const { regionId, geomeryPointId, libraryId, targetIds } = this.navData;
      return forkJoin([
        this.api.batchs.libraryExtends(Velmor.enterpriseId, BatchType.ProcedureCheck, regionId, geomeryPointId),
        this.api.libraries.targets(Velmor.enterpriseId, libraryId!, BatchType.ProcedureCheck),
      ]).pipe(
        map(([forms, targets]) => ({
          basicInformation: forms?.length ? basicInformation(forms[0]) : [],
          dataList: (targets ?? [])
            .filter(({ id }) => targetIds?.includes(id))
            .map(({ id, name }) => ({ name, group: `inspection-att-${regionId}-${id}-${geomeryPointId}` })),
        })),
      );
    },
    { basicInformation: [], dataList: [] },
  );

  ngOnInit(): void {
    this.record.load();
  }

  showMap(): void {
    this.nav.push(() => import('@app/map/drawing/pile-map.page'), { item: this.navData });
  }

  appCenter(): void {
    askForWorkbench(this.dialogs).subscribe(() => {
      // Runs once the question is answered with a value, and before the desktop opens, so that
      // listeners hear of the change first.
      Velmor.events.emit('offline:changed:measure', { tag: this.tag });
      this.nav.openDesktop();
    });
  }
}
