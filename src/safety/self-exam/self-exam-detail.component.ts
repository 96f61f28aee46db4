/*
 * Shows the record of one inspection as a table, with its items grouped by category, its attached
 * pictures and its end time. The opener supplies detailsData and batchType; ngOnInit turns the
 * former once into the fields that the template shows. Tapping an item leads to its problem, and
 * tapping a picture opens the viewer.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import {
  ClosingState,
  InspectionResult,
  type InspectedCategory,
  type ThreeLevelInspection,
} from '@app/api/v2/reports/safety-report.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoService } from '@app/media/capture/photo.service';
import { displayAddress } from '@app/media/files/display-address';
import { PageHeader } from '@app/widgets/page-header.component';
import { categoryRows, closureLabel, halfDayLabel, resultLabel } from './inspection-labels';

/** What one self-inspection found, item by item. */
@Component({
  selector: 'self-exam-detail-component',
  imports: [ImagesCameraComponent, IonContent, PageHeader],
  templateUrl: './self-exam-detail.component.html',
  styleUrl: '../record-table/ruled-sheet.css',
  styles: `
    .item {
      height: 60px;
    }
    .category {
      width: 68px;
    }
    .photo {
      --photo-size: 50px;
      width: 59px;
    }
    .attachs {
      display: flex;
      flex-wrap: wrap;
      gap: 5px;
      padding: 10px var(--gap);
    }
    img {
      width: 60px;
      height: 60px;
      object-fit: cover;
    }
  `,
})
export default class SelfExamDetailComponent implements OnInit {
  name = '记录表';
  batchType?: number;
  /** The row of the record table. */
  detailsData?: ThreeLevelInspection;

  /**
   * Typed by what categoryRows returns, so a change of the row's shape there shows up here at
   * compile time.
   */
  categories: ReturnType<typeof categoryRows> = [];
  attachs: { url: string }[] = [];
  endTime = '';

  /**
   * A template sees only members of its component, so the imported constants and label functions
   * are repeated as fields.
   */
  protected readonly problem = InspectionResult.Problem;
  protected readonly open = ClosingState.Open;
  protected readonly resultLabel = resultLabel;
  protected readonly closureLabel = closureLabel;
  protected readonly halfDayLabel = halfDayLabel;
  private readonly nav = inject(Navigator);
  private readonly photos = inject(PhotoService);

  ngOnInit(): void {
    // Without a record the empty object makes each part undefined, and the page shows empty lists
    // and no end time. Later changes to detailsData are not picked up.
    const { matterLibrary, attachs, endTime } = this.detailsData ?? {};
    this.categories = categoryRows(matterLibrary ?? []);
    this.attachs = (attachs ?? []).map(({ url }) => ({ url: displayAddress(url) }));
    // newdatas is a const declared below the class. That works because ngOnInit runs only after
    // the whole module has been evaluated.
    this.endTime = newdatas(endTime);
  }

  get hasHalfDay(): boolean {
    return this.batchType === BatchType.PicketCheck;
  }

  goto({ targetValueId: target }: InspectedCategory): void {
    // Only an item with a recorded problem has a targetValueId; for the others there is no page to
    // open, so a message says so.
    if (target) this.nav.push(() => import('../six-percent/report/six-percent-problem-view.page'), { target });
    else toast('该项没有问题记录');
  }

  playPhoto(index: number): void {
    // The viewer gets the whole list and the position of the tapped picture, so index must refer
    // to attachs in its present order.
    this.photos.viewPhoto(this.attachs, false, index);
  }
}

/** The end of an inspection; empty while it has none. */
const newdatas = (endTime?: string) => (endTime ? dayjs(endTime).format('YYYY-MM-DD HH:mm') : '');
