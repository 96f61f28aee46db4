/*
 * Draws the buttons that turn a report's pages and a sheet to pick a page by number. It keeps no
 * page number of its own: it reads the report's and sends each choice to `turnTo`. Opening the
 * sheet fills `pages` and `chosen`, and confirming or dismissing it clears `pages` again.
 */
import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import type { SelectCtrl } from '../tree/select-ctrl';
import { SelectListComponent } from '../tree/select-list.component';
import type { PagedReport } from './paged-report';

interface PageChoice {
  /**
   * The page as `turnTo` takes it, counted from 0, while the name counts from 1.
   */
  id: number;
  name: string;
}

/** Turns the pages of a report. Stands below the page's content, and is away while the report has no pages. */
@Component({
  selector: 'report-pager',
  imports: [BottomSheet, IonIcon, IonSpinner, SelectListComponent],
  template: `
    @if (of.pageCount) {
      <nav>
        <button aria-label="上一页" [disabled]="of.page === 0" (click)="of.turnTo(of.page - 1)">
          <ion-icon name="qv-arrow-left" />
        </button>
        <button class="page" (click)="offerPages()">
          第{{ of.page + 1 }}页
          @if (of.isLoading) {
            <ion-spinner aria-label="正在加载" />
          } @else {
            <ion-icon name="qv-triangle-down" />
          }
          <small>共{{ of.pageCount }}页</small>
        </button>
        <button aria-label="下一页" [disabled]="of.page >= of.pageCount - 1" (click)="of.turnTo(of.page + 1)">
          <ion-icon name="qv-arrow-right" />
        </button>
      </nav>
    }
    @if (pages) {
      <bottom-sheet
        title="选择页码"
        (dismiss)="pages = undefined"
        (confirm)="pages = undefined; of.turnTo(chosen[0].id)"
      >
        <div class="columns"><select-list [list]="pages" [ctrl]="ctrl" [selected]="chosen" /></div>
      </bottom-sheet>
    }
  `,
  styles: `
    nav {
      display: flex;
      padding-bottom: var(--ion-safe-area-bottom, 0px);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
    nav button {
      display: flex;
      flex: 1;
      align-items: center;
      justify-content: center;
      gap: 4px;
      min-height: 48px;
      color: var(--primary);
      font-size: 24px;
    }
    nav :disabled {
      color: var(--line-strong);
    }
    nav .page {
      flex: 2;
      font-size: 16px;
    }
    ion-spinner {
      width: 16px;
      height: 16px;
    }
    small {
      margin-left: 8px;
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
})
export class ReportPager {
  /**
   * Only what the pager uses, so the type of the rows does not matter.
   */
  @Input({ required: true }) of!: Pick<PagedReport<unknown>, 'page' | 'pageCount' | 'isLoading' | 'turnTo'>;

  /** Set while the picker is open. */
  protected pages?: PageChoice[];
  /**
   * Holds one choice. The list receives this array and reports nothing back through an event, so
   * confirming finds a new pick only if the list changes the array in place.
   */
  protected chosen: PageChoice[] = [];
  protected readonly ctrl: SelectCtrl = { canSelect: () => true };

  protected offerPages(): void {
    // Made afresh at each opening, as the number of pages may have changed. Three pages give the
    // ids 0 to 2, named 第1页 to 第3页.
    this.pages = Array.from({ length: this.of.pageCount }, (_, id) => ({ id, name: `第${id + 1}页` }));
    // Takes the entry out of `pages` itself, so the list is given the very object it shows. During
    // a load this is the page on its way.
    this.chosen = [this.pages[this.of.page]];
  }
}
