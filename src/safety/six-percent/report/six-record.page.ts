/*
 * Shows the items of one check as cards with their content, conclusion and photos. All of it comes
 * in through `recordlist`, and the items aren't requested again. A failed item also gets a row
 * with its closing state, which leads to the problem page; only an id is passed there, and that
 * page loads the problem itself.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ClosingState, SixPercentResult, type SixPercentItem } from '@app/api/v2/reports/safety-report.model';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { closingLabel, conclusionLabel } from './six-percent-labels';

/** What one dust-control check found, item by item. */
@Component({
  selector: 'six-record',
  imports: [ImagesCameraComponent, IonContent, PageHeader],
  template: `
    <page-header title="扬尘治理月检记录表" />
    <ion-content>
      @for (item of recordlist; track $index) {
        <div class="card">
          <div class="field">
            <span>检查内容</span>
            <span>{{ item.lib_LibraryName }}</span>
          </div>
          <div class="field">
            <span>检查结论</span>
            <span class="status" [class.fail]="item.passStatus === results.Fail">
              {{ conclusionLabel(item.passStatus) }}
            </span>
          </div>
          @if (item.passStatus === results.Fail) {
            <button class="field arrow" (click)="gotodetails(item.targetValueId)">
              <span>问题详情</span>
              <span class="status" [class.fail]="item.options === open">{{ closingLabel(item.options) }}</span>
            </button>
          }
          <div class="field">
            <span>{{ item.passStatus === results.Pass ? '检查照片' : '问题照片' }}</span>
            <images-camera [group]="item.groupId" [isView]="true" />
          </div>
        </div>
      }
    </ion-content>
  `,
})
export default class SixRecordComponent {
  /** The checked items. */
  recordlist?: SixPercentItem[];

  /**
   * The enum, the flag and the two label functions are members because the template can't use
   * imports by name.
   */
  protected readonly results = SixPercentResult;
  protected readonly open = ClosingState.Open;
  protected readonly conclusionLabel = conclusionLabel;
  protected readonly closingLabel = closingLabel;
  private readonly nav = inject(Navigator);

  /**
   * Takes the item's `targetValueId`, which the problem page uses as the id of the result record
   * to load. It is reached from failed items only, as the others have no button for it.
   */
  gotodetails(target: string): void {
    this.nav.push(() => import('./six-percent-problem-view.page'), { target });
  }
}
