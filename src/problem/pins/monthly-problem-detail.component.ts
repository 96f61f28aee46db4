/*
 * Shows the stored problems of one pin and lets the user correct unit, place and time limit before
 * the work on the drawing ends. ngOnInit takes the starting values from the pin's first point,
 * setPos and the fields change what the page holds, and `sure` gathers it into one patch under
 * pinId. Only `sure` calls the record's patch.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { ResponsibleFields } from '../entry/steps/responsible-fields.component';
import { responsibleOf, ResponsibleChoice } from '@app/widgets/form/responsible-choice';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import type { PinDrawing } from './pin-drawing';
import { placeTexts, type PinPoint, type PinRecord } from './pin-record';

/** The last look at the problems of a pin: its place, unit and time limit can still be changed. Answers true when saved. */
@Component({
  selector: 'monthly-problem-detail',
  imports: [
    ChoiceField,
    DaysSelectComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    ResponsibleFields,
    TimeLimitField,
  ],
  template: `
    <page-header title="问题详情" (back)="changes.leave('修改尚未保存，是否放弃？')" />
    <ion-content>
      <div class="list">
        <div class="field stacked">
          <span>问题照片</span>
          <images-camera [group]="points[0].groupId" [local]="local" [isView]="true" />
        </div>
        @for (point of points; track point.id) {
          <div class="field">
            <span>{{ $first ? '问题项' : '' }}</span>
            <span>{{ point.targetName }}</span>
          </div>
        }
        <choice-field label="问题位置" [value]="record.region.name" (choose)="setPos()" />
        <time-limit-field [(days)]="timeLimit" [popup]="days" />
      </div>
      <responsible-fields [of]="people" [hasPersons]="false" />
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button (click)="sure()">确定</ion-button>
    </ion-footer>
    <days-select #days [keepsDigits]="true" />
  `,
})
export default class MonthlyProblemDetailComponent implements OnInit {
  local!: LocalMeasure;
  record!: PinRecord;
  pinId!: string;
  drawing!: PinDrawing;

  /**
   * Needs at least one entry: the template and ngOnInit read the first without a test. The drawing
   * page keeps to this by passing only a pin whose tag has problems.
   */
  points: PinPoint[] = [];
  timeLimit: PinPoint['timeLimit'];
  people!: ResponsibleChoice;

  protected readonly changes = new UnsavedChanges();
  private readonly nav = inject(Navigator);
  private readonly sending = sender();
  private latlng!: [number, number];

  ngOnInit(): void {
    this.points = this.record.pointsAt(this.pinId);
    const [first] = this.points;
    // Only a missing limit becomes 7; a stored 0 stays 0, because ?? lets it through.
    this.timeLimit = first.timeLimit ?? 7;
    // The place is worked on as numbers, and placeTexts turns it back for the record in `sure`: a
    // stored "31.5" is 31.5 here.
    this.latlng = [Number(first.lat), Number(first.lng)];
    this.people = new ResponsibleChoice(this.nav, this.local, responsibleOf(first));
    // These are the three things that `sure` writes. A further field that the user can change has
    // to be added in both places, or leaving would not ask about it.
    this.changes.watch(() => [this.people.info, this.latlng, this.timeLimit]);
  }

  setPos(): void {
    // Gets the place as last chosen, so a second visit starts from there and not from the stored
    // one. The answer changes only this page until `sure`.
    this.nav
      .push(() => import('./problem-location-select.component'), { drawing: this.drawing, latlng: this.latlng })
      .subscribe((latlng) => (this.latlng = latlng));
  }

  sure(): void {
    const { info } = this.people;
    // The unit is the one thing demanded here; without it the toast names what is missing and
    // nothing is sent.
    const missing = firstMissing([needs.unit(info.accountabilityUnitId)]);
    if (missing) return toast(missing);
    const changes = { ...info, ...placeTexts(this.latlng), timeLimit: this.timeLimit };
    // The page closes only after the patch has gone through, so after a failure the entries are
    // still there for another try. The value true reaches setLocation on the drawing page, which
    // then closes too.
    this.sending
      .run(() => this.record.patch(this.pinId, changes), { done: '保存成功!', failed: '保存失败' })
      .subscribe(() => this.nav.close(true));
  }
}
