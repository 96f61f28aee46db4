import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom } from 'rxjs';
import { PatrolKind } from '@app/api/v2/safety/safety-patrol.model';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { firstMissing } from '@app/widgets/form/first-missing';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { WorkbenchButton } from '../workbench-button.component';
import { DangerToggleComponent } from './danger-toggle.component';
import { HazardCheck, tickedFindings } from './hazard-check';
import { HazardForm, NO_PHOTO } from './hazard-form';
import { isGroup, targetsOf, type HazardTarget } from './target-groups';

/** The check of a hazard source whose chip or code was read: the user ticks what is wrong with it. */
@Component({
  selector: 'hidden-danger-check',
  imports: [
    ChoiceField,
    DangerToggleComponent,
    DaysSelectComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
    WorkbenchButton,
  ],
  templateUrl: './hidden-danger-check.page.html',
})
export default class HiddenDangerCheckPage extends HazardForm {
  protected readonly isGroup = isGroup;
  /** The source has no unit whose people could be named: one is chosen for this check. */
  lacksUnit = false;

  /** Whether a problem was found. */
  getStatus(): boolean {
    return this.draft.target.some((row) => targetsOf(row).some(({ checked }) => checked));
  }

  /** The text counts while its target is ticked. It is offered again after a tap on the wrong row. */
  setOthers(checked: boolean, target: HazardTarget): void {
    if (checked) this.askText('问题描述', target.description).subscribe((text) => (target.description = text.trim()));
  }

  protected async open(): Promise<HazardCheck> {
    const { local, data, item } = this;
    const unit = item.partnerID && (await firstValueFrom(local.constructionUser.get(item.partnerID)));
    this.lacksUnit = !unit || !unit.members?.length;
    const check = await HazardCheck.open(local, data, data.regionId);
    this.draft.target = await check.targets(data.libraryId);
    Object.assign(data, check.answers, this.lacksUnit && check.unit);
    return check;
  }

  protected subject({ ids }: HazardCheck): string {
    return ids.batchId;
  }

  protected missing(photos: number): string | undefined {
    return firstMissing([
      [photos, NO_PHOTO],
      [!this.getStatus() || this.data.liabilityId, '发现问题，请选择责任人'],
    ]);
  }

  protected write(check: HazardCheck): Promise<void> {
    const patrol = { kind: String(PatrolKind.Fixed), roleType: this.roleType };
    return check.save(this.data, tickedFindings(this.draft.target), patrol);
  }
}
