/*
 * Draws a pass-or-fail row whose failures are marked on a drawing. Ticking ties the points to the
 * row's photo group and derives the verdict from the points; a tap on a chip then sets the verdict
 * itself. A failure that still needs a place opens the drawing page, which works on the same value
 * object, and the changed output fires once that page closes.
 */
import { Component, Input, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { CheckRowHead } from '@app/measure/checks/check-row-head.component';
import { MeasureBatchsChecksToggleComponent } from '@app/measure/checks/measure-batchs-checks-toggle.component';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { verdictOfPoints } from '../marks/failure-marks';

/** A target that passes or fails, with its photos and the marks of its failures. */
@Component({
  selector: 'measure-batchs-checks-toggle-v2',
  imports: [CheckRowHead, ImagesCameraComponent, IonIcon],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <button class="chip" [class.pass]="isPassed" [attr.aria-pressed]="isPassed" (click)="getResult(true)">
        合格
      </button>
      <button class="chip" [class.burst]="!isPassed" [attr.aria-pressed]="!isPassed" (click)="getResult(false)">
        不合格
      </button>
      <button class="position" (click)="setPosition($event)">
        <ion-icon name="qv-mark" />
        {{ isSetPosition() ? '标记位置' : '已标记' }}
      </button>
    </check-row-head>
    @if (checked) {
      <images-camera [group]="group" [local]="local" />
    }
  `,
  styleUrl: '../../../measure/checks/check-row.css',
  styles: `
    .position {
      display: flex;
      align-items: center;
      gap: 4px;
      height: 44px;
      margin-left: auto;
      color: var(--primary);
      font-size: 15px;
    }
    images-camera {
      --photo-size: 56px;
      display: block;
      padding: 0 var(--gap) 10px 48px;
    }
  `,
})
export class MeasureBatchsChecksToggleV2Component extends MeasureBatchsChecksToggleComponent {
  /** The group of its photos. */
  @Input({ required: true }) group!: string;
  @Input() drawing?: RegionDrawing;
  @Input({ required: true }) region!: Region;

  private readonly nav = inject(Navigator);

  /**
   * Only passes on the base getter, yet it has to stay: a class that overrides just the setter of
   * a pair leaves the property reading undefined.
   */
  override get checked(): boolean {
    return super.checked;
  }

  /**
   * Points that already have a photo group, such as marks with photos of their own, keep it; only
   * the others get the row's group. Unticking stops before that and leaves the rest to the base
   * class.
   */
  override set checked(isChecked: boolean) {
    super.checked = isChecked;
    if (!isChecked) return;
    for (const point of this.value.values) point.groupId ||= this.group;
    this.value.result = verdictOfPoints(this.value);
  }

  /**
   * Reads the stored result, so a row without one does not count as passed.
   */
  override get isPassed(): boolean {
    return this.value.result === PointResult.Pass;
  }

  /** A failure without a place is marked at once. */
  override getResult(isPassed: boolean): void {
    // Ticking comes first because the setter works out the result from the points; after
    // super.getResult it would overwrite the verdict just tapped.
    this.checked = true;
    super.getResult(isPassed);
    if (!isPassed && this.isSetPosition()) this.map();
  }

  /**
   * The button lies inside the row's head, so the click must not travel on to it.
   */
  override setPosition(event: Event): void {
    event.stopPropagation();
    this.map();
  }

  /**
   * Emits on completion, not on a value, so the parent judges again however the page was left.
   */
  map(): void {
    const { value, target, drawing, local, region, group } = this;
    this.nav
      .modal(() => import('../marks/measure-point-drawing.page'), { value, target, drawing, local, region, group })
      .subscribe({ complete: () => this.changed.emit(value) });
  }
}
