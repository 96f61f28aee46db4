/*
 * Lets the user pick a level of comparison, gather regions of that level, and open the comparison
 * report for them. `contrast` holds the level and sets how deep the region tree goes; `list` holds
 * the regions gathered so far. The tree lies in a cover over the page: `showList` reveals it, and
 * `selectComplelted` takes its answer back into `list`. `gotoReport` then passes the ids on as one
 * string.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';
import { PageHeader } from '@app/widgets/page-header.component';
import {
  RegionTreeSelectComponent,
  type RegionChoice,
  type RegionNode,
} from '@app/widgets/region/region-tree-select.component';

/** `type` is the level of the tree, counted from the companies. */
const dimensions = [
  { name: '按公司对比', choose: '公司', type: 1 },
  { name: '按项目对比', choose: '项目', type: 2 },
  { name: '按分期对比', choose: '分期', type: 3 },
  { name: '按楼栋对比', choose: '楼栋', type: 4 },
];

/** Collects the companies, projects, stages or buildings to compare. */
@Component({
  selector: 'contrast',
  imports: [IonButton, IonContent, IonFooter, IonIcon, CloseOnBack, PageHeader, RegionTreeSelectComponent],
  template: `
    <page-header [title]="reportTitle || '实测实量对比表'" />
    <ion-content>
      <button class="field arrow" (click)="presentActionSheet()">
        <span>对比维度</span>
        <span>{{ contrast.name }}</span>
      </button>
      <div class="sub-title">对比{{ contrast.choose }}</div>
      <div class="list">
        @for (region of list; track region.id) {
          <div class="row">
            <button class="remove" [attr.aria-label]="'移除' + region.name" (click)="remove(region)">
              <ion-icon name="ios-remove-circle" />
            </button>
            <span class="text">{{ region.fullName || region.name }}</span>
          </div>
        }
        <button class="row arrow selected" (click)="showList()">添加{{ contrast.choose }}</button>
      </div>
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="gotoReport()">开始对比</ion-button></ion-footer>
    <div class="cover" [class.away]="!isChoosing">
      @if (isChoosing) {
        <div class="beside" (click)="removeList()" (closeOnBack)="removeList()"></div>
      }
      <region-tree-select class="sheet" [indexLevel]="contrast.type" (selectComplelted)="selectComplelted($event)" />
    </div>
  `,
  styles: `
    .remove {
      display: grid;
      flex: none;
      place-items: center;
      width: 44px;
      height: 44px;
      margin: -8px -8px -8px -12px;
      color: var(--red);
      font-size: 22px;
    }
    .cover {
      transition: 0.6s;
    }
    .away {
      visibility: hidden;
      opacity: 0;
      pointer-events: none;
    }
    .beside {
      flex: 1;
    }
  `,
})
export default class ContrastComponent {
  /**
   * The batch type of the scores, handed on to the report. It has nothing to do with the `type` of
   * a dimension, which is a tree level.
   */
  type?: number;
  reportTitle?: string;

  contrast = dimensions[0];
  list: RegionNode[] = [];
  /**
   * Drives the cover by a CSS class. The tree stays in the page while hidden, and just the area
   * beside it is created and removed.
   */
  isChoosing = false;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly tree = viewChild.required(RegionTreeSelectComponent);

  presentActionSheet(): void {
    const choices = dimensions.map((value) => ({ text: value.name, value }));
    this.dialogs.choose(choices, '对比维度选择').subscribe((contrast) => {
      this.contrast = contrast;
      // The regions gathered so far belong to the former level and can't be compared with those of
      // the new one, so the list starts again. This happens even when the same level is chosen
      // once more.
      this.list = [];
    });
  }

  showList(): void {
    this.isChoosing = true;
    // The tree gets the present list at each opening, so regions removed on this page since the
    // last time are no longer in what it starts from.
    this.tree().regionInit(this.list);
  }

  removeList(): void {
    this.isChoosing = false;
  }

  selectComplelted(choice?: RegionChoice): void {
    this.removeList();
    // The answer replaces the list and isn't added to it. Names and regions are paired by index,
    // so `regionPath` must follow the order of `region`; where a path is missing, the template
    // falls back to the plain name. The nodes are copied, which keeps `fullName` off the tree's
    // own objects.
    if (choice) this.list = choice.region.map((region, index) => ({ ...region, fullName: choice.regionPath[index] }));
  }

  remove({ id }: RegionNode): void {
    // Builds a new array, so the one that was handed to the tree in `showList` isn't changed
    // behind its back.
    this.list = this.list.filter((region) => region.id !== id);
  }

  gotoReport(): void {
    const regions = this.list.map(({ id }) => id).join(',');
    // An empty list joins to an empty string, which is falsy, so the alert appears and no report
    // opens. A single region is enough to go on.
    if (!regions) return void this.dialogs.alert('请选择对比项目');
    // With `||` a type of 0 falls back to the measurements as well, not just a missing one.
    const type = this.type || BatchType.Measurement;
    this.nav.push(() => import('./contrast-report.page'), { regions, type, reportTitle: this.reportTitle });
  }
}
