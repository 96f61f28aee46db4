/*
 * Shows the recorder of the person in item on a month calendar and leads on to the recordings. The
 * calendar emits a period when its month changes; show keeps it in time and loads both kinds of
 * days anew. The same time is what goto hands to the playback page, so that page opens on the
 * month in view.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { forkJoin, map } from 'rxjs';
import type { Recorder } from '@app/api/v2/files/recorder.model';
import { VideoPlatform, type Period } from '@app/api/video-platform';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { EventCalendarComponent, monthPeriod } from './event-calendar.component';
import { exceptionDays, onlineDays } from './recorder-days';

/** A person's recorder month by month: when it was online, and when something was wrong. */
@Component({
  selector: 'camera-calendar',
  imports: [EventCalendarComponent, IonButton, IonContent, LoadState, PageHeader],
  template: `
    <page-header [title]="item.name" />
    <ion-content>
      <event-calendar [dates]="days.value.dates" [onlineDates]="days.value.onlineDates" (date)="show($event)" />
      <p class="form-hint">蓝色圆点表示记录仪在线，红色方点表示异常</p>
      <ion-button class="ion-margin-horizontal" expand="block" (click)="goto()">查看录像</ion-button>
      <load-state [of]="days" empty="" />
    </ion-content>
  `,
})
export default class CameraCalendarPage implements OnInit {
  item!: Recorder;

  /**
   * Starts as the current month, as the calendar itself does, because the calendar emits nothing
   * for the month it begins with.
   */
  time = monthPeriod();

  private readonly platform = inject(VideoPlatform);
  private readonly nav = inject(Navigator);

  readonly days = loader(() => this.daysOf(this.time), { dates: [], onlineDates: [] });

  ngOnInit(): void {
    this.days.load();
  }

  show(period: Period): void {
    this.time = period;
    this.days.load();
  }

  goto(): void {
    // The copy matters: the playback page writes its date fields straight into the object it
    // receives, which would otherwise change the month kept here.
    this.nav.push(() => import('./camera-playback.page'), { personnel: this.item, time: { ...this.time } });
  }

  private daysOf(period: Period) {
    const month = dayjs(period.startDate);
    // Both answers are shown together; if either query fails, the whole load fails. dayjs counts
    // months from 0, hence the added 1: a period from 2026-05-01 asks for year 2026 and month 5.
    return forkJoin({
      onlineDates: this.platform.onlineDays(this.item, month.year(), month.month() + 1).pipe(map(onlineDays)),
      dates: this.platform.exceptions(this.item, period).pipe(map(exceptionDays)),
    });
  }
}
