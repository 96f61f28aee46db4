/*
 * Holds what the pages for a single point value have in common. A subclass calls show() when its
 * inputs are there; that fills the shown field, from which viewLog() takes the id for the problem
 * records.
 */
import { Directive, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Where a point lies and what it is about, as a report names it. */
export interface RowNames {
  regionName?: string;
  libraryName?: string;
  targetName?: string;
}

/**
 * Kept in one list because the subclasses render the same template and so need the same imports.
 */
export const POINT_DETAIL_PARTS = [IonButton, IonContent, IonIcon, PageHeader, RemarkImagesCameraComponent] as const;

/** One value of a special inspection, with the photos of its point. */
@Directive()
export abstract class SpecialPointDetail {
  /**
   * Undefined until show() has run. viewLog() counts on it being set.
   */
  protected shown?: RowNames & { id: string; isPassed: boolean; description?: string; groupId: string };
  protected readonly leadsToReport: boolean = false;

  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  viewLog(): void {
    this.nav.push(() => import('@app/problem/records/problem-records.component'), { id: this.shown!.id });
  }

  appCenter(): void {
    this.dialogs.confirm('是否回到报表', { ok: '是', cancel: '否' }).subscribe(() => this.nav.popTo(0));
  }

  protected show(value: SpecialExaminationPoint, bid: string, names?: RowNames): void {
    const { id, batchId, geomeryPointId, result, regionName, description } = value;
    // Built from task, batch and point, so values of the same point in the same batch share a
    // group. Task heights, batch b1 and point a give special-heights-b1-a.
    const groupId = `special-${bid}-${batchId}-${geomeryPointId}`;
    // The names are spread last and so win over the value's regionName. A caller should leave out
    // a name it doesn't know, because a key that is present but undefined would overwrite too.
    this.shown = { id, groupId, regionName, description, isPassed: result === PointResult.Pass, ...names };
  }
}
