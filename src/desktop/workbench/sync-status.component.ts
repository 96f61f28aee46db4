import { AsyncPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import dayjs from 'dayjs';
import { Api } from '@app/api/api';
import { LocalAsync, SyncStatus } from '@app/core/local/local-async';
import { toast } from '@app/core/toast';

/** Tells when the downloaded tables were last brought up to date, or how far that is, and starts it on a tap. */
@Component({
  selector: 'sync-status',
  imports: [AsyncPipe, IonButton, IonIcon, IonSpinner],
  template: `
    @let info = asyncInfo$ | async;
    @if (info && isAtWork(info.status)) {
      <ion-button>
        {{ info.tips }}
        <ion-spinner slot="end" name="circles" />
      </ion-button>
    } @else {
      <ion-button aria-label="同步离线数据" (click)="checkAsync()">
        {{ lastTime }}
        <ion-icon slot="end" name="qv-refresh" />
      </ion-button>
    }
  `,
  styles: `
    ion-button {
      font-size: 14px;
      font-weight: 400;
    }
    ion-spinner {
      --color: currentColor;
      width: 18px;
      height: 18px;
      margin-left: 6px;
    }
  `,
})
export class SyncStatusComponent {
  readonly asyncInfo$ = LocalAsync.info;
  private readonly api = inject(Api);

  constructor() {
    LocalAsync.init();
  }

  get lastTime(): string {
    return localStorage.getItem('lastAsync') ? dayjs(LocalAsync.lastTime).fromNow() : '未更新';
  }

  /** Before the first sync the status is `None`, though a sync can start. */
  isAtWork(status: SyncStatus): boolean {
    return status !== SyncStatus.Idle && status !== SyncStatus.None;
  }

  async checkAsync(): Promise<void> {
    if (await LocalAsync.run(this.api)) toast('离线数据已更新');
  }
}
