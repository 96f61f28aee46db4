/*
 * Shows a list of notices under a heading, as a card that can only be read. Whoever opens it fills
 * the two public fields, and the cross closes it through the navigator without an answer.
 */
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';

/**
 * One entry of the list. Without a name just its content is shown, so a plain message needs no
 * more than that.
 */
export interface Notice {
  name?: string;
  /**
   * Interpolated as text, so markup in it appears literally.
   */
  content: string;
  /** Colours the name: "inspected", "no-up" or "unqualified". */
  class?: string;
}

/** A card that explains what the page shows. */
@Component({
  selector: 'notice-card',
  imports: [IonIcon],
  template: `
    <div class="dialog" role="dialog" [attr.aria-label]="heading">
      <header>
        {{ heading }}
        <button aria-label="关闭" (click)="nav.close()">
          <ion-icon name="qv-close"></ion-icon>
        </button>
      </header>
      <dl>
        @for (notice of data; track $index) {
          @if (notice.name) {
            <dt class="status {{ notice.class }}">{{ notice.name }}</dt>
          }
          <dd>{{ notice.content }}</dd>
        }
      </dl>
    </div>
  `,
  styleUrl: './dialog.css',
  styles: `
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding-left: var(--gap);
      border-bottom: 1px solid var(--line);
      font-size: 17px;
      font-weight: 600;
    }
    button {
      width: 48px;
      height: 48px;
      color: var(--text-soft);
      font-size: 24px;
    }
    dl {
      margin: 0;
      padding: 12px var(--gap) 0;
      overflow-y: auto;
      font-size: 16px;
      line-height: 24px;
    }
    dd {
      margin: 0 0 12px;
    }
    .inspected {
      --status: var(--blue);
    }
    .no-up {
      --status: var(--amber);
    }
    .unqualified {
      --status: var(--red);
    }
  `,
})
export default class NoticePage {
  /**
   * Stands when the opener gives no heading, as with PromptModalPage, which passes the data alone.
   */
  heading = '提示';
  /**
   * Shown in the given order. Entries are tracked by position, so equal ones may repeat.
   */
  data: Notice[] = [];

  protected readonly nav = inject(Navigator);
}
