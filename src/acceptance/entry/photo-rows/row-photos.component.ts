/*
 * Shows the cameras that belong to a row's present verdict. The group names are worked out once
 * from the target and the row's groupPre, while the template follows the row's points and result
 * as they change. A row with no result yet is treated like a passing one, since only a burst leads
 * to the fault photos. Clicks stop at the host, so using a camera does not trigger a click handler
 * of the row around it.
 */
import { Component, Input, type OnInit } from '@angular/core';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import type { CheckRow } from '@app/measure/checks/check-row';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { targetPhotos, type TargetPhotos } from './photo-slots';

/** The photos of a ticked target: its slots while it passes, and while it fails those of the fault. */
@Component({
  selector: 'row-photos',
  imports: [RemarkImagesCameraComponent],
  template: `
    @if (row.value.values.length) {
      @if (row.value.result !== Result.Burst) {
        @for (slot of photos.slots; track slot.group) {
          <div class="slot">
            {{ slot.name }}
            @if (slot.num) {
              <span class="status danger">至少{{ slot.num }}张</span>
            }
            {{ slot.des }}
          </div>
          <images-camera [group]="slot.group" [local]="row.local" [sourceType]="row.sourceType" [remark]="row.remark" />
        }
      } @else if (targetPhoto || photos.slots.length) {
        <div class="slot">不合格照片</div>
        <images-camera
          [group]="photos.failGroup"
          [local]="row.local"
          [sourceType]="row.sourceType"
          [remark]="row.remark"
        />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      margin-left: 48px;
      --photo-size: 64px;
    }
    images-camera {
      display: block;
      padding: 6px var(--gap) 10px 0;
    }
    .slot {
      padding-top: 8px;
      border-top: 1px solid var(--line);
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
})
export class RowPhotos implements OnInit {
  @Input({ required: true }) row!: CheckRow;

  /** Every target takes photos of its faults, not only one with slots. */
  protected readonly targetPhoto: unknown = Velmor.config.get('mod_16384_target_photo');
  /**
   * A template sees only members of its class, so the enum has to be one.
   */
  protected readonly Result = PointResult;
  protected photos!: TargetPhotos;

  /**
   * The row is an input and is not there yet in the constructor. It must carry groupPre by now:
   * with "b7", target 5 and a slot 2, the slot's group is "b7-5-2-quality".
   */
  ngOnInit(): void {
    this.photos = targetPhotos(this.row.target, this.row.groupPre!);
  }
}
