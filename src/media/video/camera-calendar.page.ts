import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { forkJoin, type Subscription } from 'rxjs';
import type { Recorder } from '@app/api/v2/recorder.model';
import { VideoPlatform, type Period } from '@app/api/video-platform';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { EventCalendarComponent, monthPeriod } from './event-calendar.component';
import { exceptionDays, onlineDays } from './recorder-days';

/** A person's recorder month by month: when it was online, and when something was wrong. */
@Component({
  selector: 'camera-calendar',
  imports: [EventCalendarComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="item.name" />
    <ion-content>
      <event-calendar [dates]="dates" [onlineDates]="onlineDates" (date)="show($event)" />
      <p class="form-hint">蓝点表示记录仪在线，红点表示异常</p>
      <ion-button class="ion-margin-horizontal" expand="block" (click)="goto()">查看录像</ion-button>
    </ion-content>
  `,
})
export default class CameraCalendarPage implements OnInit, OnDestroy {
  item!: Recorder;

  time = monthPeriod();
  dates: string[] = [];
  onlineDates: string[] = [];

  private readonly platform = inject(VideoPlatform);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private loading?: Subscription;

  ngOnInit(): void {
    this.show(this.time);
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
  }

  show(period: Period): void {
    this.time = period;
    const month = dayjs(period.startDate);
    this.loading?.unsubscribe();
    this.loading = forkJoin([
      this.platform.onlineDays(this.item, month.year(), month.month() + 1),
      this.platform.exceptions(this.item, period),
    ]).subscribe({
      next: ([online, exceptions]) => {
        this.onlineDates = onlineDays(online);
        this.dates = exceptionDays(exceptions);
      },
      error: Velmor.error((failure) => this.dialogs.toast(failure?.message || '发生错误')),
    });
  }

  goto(): void {
    this.nav.push(() => import('./camera-playback.page'), { personnel: this.item, time: { ...this.time } });
  }
}
