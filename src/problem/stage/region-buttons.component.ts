/*
 * Draws one foldable region with buttons for the regions below it that have problems, each with
 * its count and the colour of its state. The entry setter prepares the groups, and the template
 * draws the top region's own button and every group through the same grid. A click on a button
 * emits its region, while folding writes to the entry itself.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { Region } from '@app/api/v2/organisation/region.model';
import { problemStatusLabel } from '@app/core/problems/problem-labels';
import { TAB_ORDER, lookOf } from '@app/core/problems/problem-looks';
import { darkened } from '@app/theme/contrast';
import { withProblems, type RegionEntry } from './region-entries';

/**
 * Computed once when the module loads, and darkened because the button text is white. Every status
 * in TAB_ORDER needs a colour, as the "!" does not check for one. A status without a fill gives
 * undefined, and the button then gets no inline background.
 */
const fills = Object.fromEntries(TAB_ORDER.map((status) => [status, darkened(lookOf(status).colour!)]));

/** A building with a button for each of its regions that has problems, in the colour of their state. */
@Component({
  selector: 'region-buttons',
  imports: [NgTemplateOutlet],
  template: `
    <button class="row fold" [attr.aria-expanded]="top.expand" (click)="top.expand = !top.expand">
      <b class="text">{{ top.region.name }}</b>
    </button>
    @if (top.expand) {
      @if (top.num) {
        <ng-container *ngTemplateOutlet="grid; context: { $implicit: [top] }" />
      }
      @for (group of groups; track group.region.id) {
        <div class="sub-title">{{ group.region.name }}</div>
        <ng-container *ngTemplateOutlet="grid; context: { $implicit: group.buttons }" />
      }
    }
    <ng-template #grid let-buttons>
      <div class="chips four">
        @for (entry of buttons; track entry.region.id) {
          <button
            class="chip"
            [style.background]="fills[entry.status]"
            [attr.aria-description]="entry.status ? label(entry.status) : '多种状态'"
            (click)="opened.emit(entry.region)"
          >
            {{ entry.region.name }}
            @if (entry.isAnswered) {
              <span class="answered">待上传</span>
            }
            <span class="badge">{{ entry.num }}</span>
          </button>
        }
      </div>
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
      background: var(--surface);
    }
    .chips {
      gap: 14px;
    }
    .chip {
      position: relative;
      color: #fff;
      font-weight: 600;
      overflow-wrap: anywhere;
    }
    .chip:has(.answered) {
      flex-direction: column;
      gap: 2px;
    }
    .answered {
      font-weight: 400;
      font-size: 14px;
    }
    .badge {
      position: absolute;
      top: -9px;
      right: -9px;
      min-width: 22px;
      padding: 0 4px;
      border: 1px solid var(--text-soft);
      border-radius: 11px;
      background: var(--surface);
      color: var(--text);
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class RegionButtons {
  @Output() readonly opened = new EventEmitter<Region>();

  protected top!: RegionEntry;
  protected groups: { region: Region; buttons: RegionEntry[] }[] = [];
  /**
   * A template reaches only members of its class, so the module constant and the imported function
   * are exposed here.
   */
  protected readonly fills = fills;
  protected readonly label = problemStatusLabel;

  /**
   * As a setter it rebuilds the groups whenever another entry object is bound; changes inside the
   * same object do not run it again.
   */
  @Input({ required: true }) set entry(entry: RegionEntry) {
    // The object is kept, not copied, so the fold state that the template toggles lives in the
    // parent's entry.
    this.top = entry;
    // Each direct child becomes a subtitle with its own buttons. An entry without children gives
    // no groups, which leaves the top region's own button, and that only if its num is not 0.
    this.groups = entry.children.map((child) => ({ region: child.region, buttons: withProblems(child) }));
  }
}
