import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { withReason } from '../sender';
import { EmptyState } from './empty-state.component';
import { InReach } from './in-reach.directive';
import type { Loader } from './loader';
import { PagedLoader } from './paged-loader';

/**
 * Stands below what a loader holds: a spinner, 加载失败 with 重试, or why there is nothing. Below an endless list it asks
 * for the next part. Its content is shown with the empty text. With the class `floating` it lies over a map.
 */
@Component({
  selector: 'load-state',
  imports: [EmptyState, InReach, IonButton, IonSpinner],
  template: `
    @if (of.isFailed) {
      @if (showsNothing) {
        <empty-state role="alert" [text]="whyFailed" icon="qv-danger">
          <ion-button fill="outline" (click)="of.retry()">重试</ion-button>
        </empty-state>
      } @else {
        <div class="line" role="alert">
          {{ whyFailed }}
          <ion-button size="small" fill="outline" (click)="of.retry()">重试</ion-button>
        </div>
      }
    } @else if (isWaiting) {
      <div class="line" [class.alone]="showsNothing" role="status">
        <ion-spinner aria-hidden="true"></ion-spinner>
        正在加载...
      </div>
    } @else if (paged?.hasMore) {
      <div class="line"><span class="reach" [lookAgainFor]="of.value" (inReach)="paged!.more()"></span></div>
    } @else if (of.state !== 'idle' && showsNothing) {
      @if (empty) {
        <empty-state [text]="empty" [icon]="icon"><ng-content /></empty-state>
      }
    } @else if (end && of.hasAnswer) {
      <div class="line">{{ end }}</div>
    }
  `,
  styles: `
    :host {
      display: block;
      position: sticky;
      left: 0;
    }
    :host(.floating) {
      position: absolute;
      z-index: 1000;
      inset: var(--gap) var(--gap) auto;
      border-radius: var(--radius);
      background: var(--surface);
      box-shadow: 0 1px 4px rgb(0 0 0 / 40%);
    }
    :host(.floating:empty) {
      display: none;
    }
    .line {
      position: relative;
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 12px;
      min-height: 60px;
      color: var(--text-soft);
      font-size: 15px;
    }
    :host(:not(.floating)) .alone {
      min-height: 160px;
    }
    .reach {
      position: absolute;
      bottom: 0;
      width: 1px;
      height: 300px;
      pointer-events: none;
    }
    empty-state ion-button {
      min-width: 120px;
    }
  `,
})
export class LoadState {
  @Input({ required: true }) of!: Loader<any>;
  /** Why there is nothing; "" says nothing. */
  @Input() empty = '暂无数据';
  @Input() icon = 'qv-form-c';
  /** Where the page knows better: a search that finds nothing, rows inside a record. */
  @Input() isEmpty?: boolean;
  /** Stands below the last row. */
  @Input() end = '';

  get showsNothing(): boolean {
    return this.isEmpty ?? this.of.isEmpty;
  }

  /** Rows that are asked for again need no spinner. */
  get isWaiting(): boolean {
    const { isRunning, hasAnswer } = this.of;
    return isRunning && (!hasAnswer || this.showsNothing || this.of.hasMore);
  }

  get whyFailed(): string {
    return withReason('加载失败', this.of.failure);
  }

  get paged(): PagedLoader<unknown> | undefined {
    return this.of instanceof PagedLoader ? this.of : undefined;
  }
}
