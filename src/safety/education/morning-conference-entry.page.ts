/*
 * Fills in, checks, stores and deletes one talk on the phone. `ngOnInit` opens the local store,
 * then sets up the record, then hands the form to `attachments`, which can bring back a form that
 * was kept earlier. For a new talk the phone's position supplies the coordinate and a suggestion
 * for the place. Saving reads the attached files first, because the check needs them, and the page
 * closes after a successful save or deletion.
 */
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { EMPTY, catchError, concatMap, filter, firstValueFrom } from 'rxjs';
import { Api } from '@app/api/api';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { GeocodingService } from '@app/map/position/geocoding.service';
import { firstFix } from '@app/map/position/position-recorder';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText, sender } from '@app/widgets/sender';
import { LocalMorningConference, meetingGroup } from './local-morning-conference';
import { MEETING_FIELDS, meetingRefusal, newMeeting } from './meeting-form';

/** Records a talk before a shift, or changes one that has not been uploaded. */
@Component({
  selector: 'morning-conference-list',
  imports: [FormsModule, ImagesCameraComponent, IonButton, IonContent, IonFooter, PageHeader],
  template: `
    <page-header [title]="item ? '修改记录' : '新增记录'" (back)="attachments.leave('记录尚未保存，是否放弃？')">
      <ion-button (click)="save()">保存</ion-button>
    </page-header>
    <ion-content>
      <div class="list">
        <div class="field">
          <span>项目/工程</span>
          <span>{{ data.regionName }}</span>
        </div>
        <div class="field">
          <span>教育时间</span>
          <span>{{ data.morningMeetingDate }} {{ data.morningMeetingTime }}</span>
        </div>
        @for (field of fields; track field.key) {
          <label class="field required">
            <span>{{ field.label }}</span>
            <input [attr.inputmode]="field.isCount ? 'numeric' : null" [(ngModel)]="data[field.key]" />
          </label>
        }
        <div class="field stacked required">
          <span>小视频和照片</span>
          <images-camera [group]="attachments.group" [local]="local" [sourceType]="sources" />
        </div>
      </div>
      <p class="form-hint">至少拍摄一段小视频。</p>
    </ion-content>
    @if (item) {
      <ion-footer class="bottom-bar">
        <ion-button fill="outline" color="danger" (click)="del()">删 除</ion-button>
      </ion-footer>
    }
  `,
  styles: `
    .field:not(.stacked) > span:first-child {
      flex-basis: 124px;
    }
  `,
})
export default class MorningConferenceEntryPage implements OnInit {
  region!: OpenedRegion;
  /** The record to change. */
  item?: MorningMeetingRecord;

  data!: MorningMeetingRecord;
  local!: LocalMorningConference;
  readonly fields = MEETING_FIELDS;
  readonly sources = PhotoSource.Camera | PhotoSource.Album | PhotoSource.Video;
  /**
   * Takes a function because `local` does not exist until `ngOnInit`.
   */
  readonly attachments = new UnsavedChanges(() => this.local.files);

  /** What the phone's position is called. The user would lose nothing with it. */
  private place = '';

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly geocoding = inject(GeocodingService);
  private readonly nav = inject(Navigator);
  /**
   * `watch` runs outside the injection context, where `takeUntilDestroyed` can't find this by
   * itself.
   */
  private readonly page = inject(DestroyRef);
  private readonly sending = sender();

  ngOnInit(): void {
    this.local = new LocalMorningConference(this.api, Velmor.enterpriseId, this.region.id);
    // Works on a copy, so typing does not change the record that the list page handed over if the
    // user leaves without saving.
    this.data = this.item ? { ...this.item } : newMeeting(this.region);
    this.attachments.watch(() => this.told);
    // Comes after `local` and `data` are set, since the group is built from the record and the
    // files lie in the local store. The answer tells whether a kept form was put back, in which
    // case `data` is no longer the record made above.
    const isRestored = this.attachments.keep(this, 'kept', {
      of: this.item?.id,
      isNew: !this.item,
      group: ({ data }) => meetingGroup(data),
      version: 2,
      told: () => this.told,
    });
    // A stored talk keeps the time and position it was recorded with.
    if (this.item) return;
    // Runs after the restore, so a kept talk that already has its coordinate isn't located again
    // here.
    if (!this.data.coordinate) this.watch();
    if (isRestored) this.renew();
  }

  /**
   * The part of the page that outlives it. `place` goes along with the record, otherwise `told`
   * would take a suggested place for the user's own words after a restore. Getter and setter must
   * agree on the shape.
   */
  get kept(): { data: MorningMeetingRecord; place: string } {
    return { data: this.data, place: this.place };
  }

  set kept({ data, place }) {
    Object.assign(this, { data, place });
  }

  /**
   * What the user has entered, without empty values and without the suggested place. If the
   * service named the place '115,23附近' and nothing was typed, the list is empty and the form
   * counts as untouched.
   */
  private get told(): unknown[] {
    return this.fields.map(({ key }) => this.data[key]).filter((text) => text && text !== this.place);
  }

  save(): void {
    // Wrapped in a function so that nothing is written until the check has passed and `keptBy`
    // calls it.
    const write = () => firstValueFrom(this.local.localRecord_up.addOrUpdate(this.data));
    // The files are read anew at each save, so a clip taken since the last refusal counts.
    this.local.files.query(this.attachments.group).subscribe({
      next: (files) => {
        const refusal = meetingRefusal(this.data, files);
        // The refusal is a pair of text and duration, spread into the toast. The page stays open
        // and nothing is stored.
        if (refusal) return this.dialogs.toast(...refusal);
        this.sending
          .run(() => this.attachments.keptBy(write), { failed: '保存失败' })
          .subscribe(() => this.nav.close());
      },
      error: notLoaded(),
    });
  }

  del(): void {
    const remove = async () => {
      // Goes first: if it rejects, `remove` ends here with the record and its files untouched, and
      // the failure is shown to the user.
      await this.local.checkDeletion([this.data.id]);
      await firstValueFrom(this.local.localRecord_up.delete(this.data.id));
      // No record has its files any more: they go with the page instead of waiting for an upload.
      await this.attachments.disown();
    };
    // The deletion starts when the dialog emits its confirmation, and the page closes after
    // `remove` has succeeded.
    this.dialogs
      .confirm('是否删除该记录？', { ok: '是', cancel: '否', isDestructive: true })
      .pipe(concatMap(() => this.sending.run(remove, { failed: (failure) => failureText(failure, '删除失败') })))
      .subscribe(() => this.nav.close());
  }

  /** The camera was opened, and the app ended without a photo or a word: the talk is held here and now. */
  private renew(): void {
    // Words of the user show that the talk was under way at the kept time, so its date and time
    // must stay. The same holds for a photo or clip, which the count below finds.
    if (this.told.length) return;
    this.attachments.count().subscribe({
      next: (count) => {
        if (count) return;
        // Date and time are all that is taken from the blank record. Its new id must not be used,
        // as the id is part of the group that the files are stored under.
        const { morningMeetingDate, morningMeetingTime } = newMeeting(this.region);
        Object.assign(this.data, { morningMeetingDate, morningMeetingTime });
        this.watch();
      },
      error: notLoaded(),
    });
  }

  /** Names the place by the phone's position, unless the user has typed it before the answer comes. */
  private watch(): void {
    // Position and name are a help and not a condition for saving, so an error from either ends
    // the stream quietly. An answer that comes after the page has closed is dropped.
    firstFix()
      .pipe(
        concatMap(([longitude, latitude]) => {
          // The two orders differ: for a fix of [115, 23] the record stores '23,115', while the
          // geocoding service is asked for '115,23'. The coordinate is set before that request, so
          // it remains even if no address is found.
          this.data.coordinate = `${latitude},${longitude}`;
          return this.geocoding.address(`${longitude},${latitude}`);
        }),
        // The service answers an empty list for a place without an address.
        filter((place) => typeof place?.district === 'string'),
        catchError(() => EMPTY),
        takeUntilDestroyed(this.page),
      )
      .subscribe((place) => {
        this.place = place!.district!;
        this.data.partakeUnit ||= this.place;
      });
  }
}
