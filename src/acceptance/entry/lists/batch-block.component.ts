/*
 * Draws one batch as a single large button and reports a tap with its record. The list that owns
 * the batch prepares the row beforehand, texts included, so nothing is worked out here beyond
 * which tag to show.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import type { PartyLine } from './party-line';

/**
 * A change that is not uploaded hides the action, since there is room for one tag only. With no
 * change and an empty action there is no tag.
 */
export interface ListedBatch {
  record: CoreBatchRecord;
  /** It holds changes that the server lacks. */
  isChanged: boolean;
  /** What a tap would do. */
  action: string;
  /**
   * Shown in the order given. Each line yields four cells, even where a text is empty, which keeps
   * the parties aligned.
   */
  lines: PartyLine[];
}

/** A batch in a list, with its parties side by side or one under the other. */
@Component({
  selector: 'batch-block',
  template: `
    <button (click)="tapped.emit(row.record)">
      <span class="head">
        <b>第{{ row.record.batchNo }}批</b>
        <small>{{ row.record.name }}</small>
        @if (row.isChanged) {
          <span class="tag waiting">未上传</span>
        } @else if (row.action) {
          <span class="tag review">{{ row.action }}</span>
        }
      </span>
      <span [class]="layout">
        @for (line of row.lines; track $index) {
          <span class="party">
            <span>{{ line.label }}</span>
            <span [class.bhg]="line.isFailed">{{ line.result }}</span>
            <span>{{ line.percent }}</span>
            <small>{{ line.date }}</small>
          </span>
        }
      </span>
    </button>
  `,
  styles: `
    button {
      width: 100%;
      padding: 0 var(--gap) 8px;
      border-bottom: 1px solid var(--line);
      background: var(--surface);
      font-size: 14px;
      line-height: 24px;
      text-align: start;
    }
    .head {
      display: flex;
      align-items: center;
      gap: 8px;
      min-height: 44px;
      font-size: 16px;
    }
    .head small {
      flex: 1;
    }
    b,
    .tag {
      flex: none;
    }
    small {
      color: var(--text-soft);
      font-size: 14px;
    }
    .abreast,
    .lines .party {
      display: grid;
      grid-auto-columns: 1fr;
      grid-auto-flow: column;
    }
    /* Four dates beside each other need all of a narrow screen. */
    .abreast {
      margin-inline: -10px;
    }
    .abreast small {
      letter-spacing: -0.4px;
    }
    .abreast .party {
      display: grid;
      grid-template-rows: repeat(4, 24px);
      text-align: center;
    }
    .party > * {
      white-space: nowrap;
    }
    .bhg {
      color: var(--red);
      font-weight: 600;
    }
  `,
})
export class BatchBlock {
  @Input({ required: true }) row!: ListedBatch;
  /**
   * Used directly as the class name, so a new value needs style rules of the same name. With
   * abreast each party is a column of four rows; with lines each is a row of four columns.
   */
  @Input() layout: 'abreast' | 'lines' = 'abreast';
  /**
   * Emits the record itself, not the row around it.
   */
  @Output() readonly tapped = new EventEmitter<CoreBatchRecord>();
}
