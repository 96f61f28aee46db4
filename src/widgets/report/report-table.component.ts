import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  computed,
  contentChildren,
  inject,
  type OnChanges,
} from '@angular/core';
import { ReportCell } from './report-cell.directive';
import { beginnings, tableLayout, type PlacedColumn, type ReportColumns, type TableLayout } from './report-columns';

/** Rows of a table that is a tree are shaded by their level; `total` stands out. */
export type RowShade = 'strong' | 'light' | 'total';

interface Cell<Row> {
  column: PlacedColumn<Row>;
  text?: string | number | null;
  beginning?: string;
  rowspan: number;
  isWarning?: boolean;
  isLink: boolean;
}

/**
 * A table that scrolls both ways while its head and its first columns stay. It fills its parent, and shows only its
 * content (a loading state) while it has no rows. A change is told by new `rows` or `columns`, not made in place.
 */
@Component({
  selector: 'report-table',
  imports: [NgTemplateOutlet],
  templateUrl: './report-table.component.html',
  styleUrl: './report-table.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'data-table ion-content-scroll-host' },
})
export class ReportTable<Row> implements OnChanges {
  @Input({ required: true }) columns: ReportColumns<Row> = [];
  @Input({ required: true }) rows?: readonly Row[];
  /** How many columns stay at the left. Together they should leave half of a 360 px screen. */
  @Input() frozen = 1;
  /** A row that stays in sight, as the last of the head. */
  @Input() totals?: Row;
  @Input() shade?: (row: Row) => RowShade | undefined;
  /** A tap anywhere in a row but on a link. */
  @Output() readonly rowTap = new EventEmitter<Row>();

  protected layout!: TableLayout<Row>;
  protected lines: { row: Row; shade?: RowShade; cells: Cell<Row>[] }[] = [];
  protected totalTexts: Cell<Row>['text'][] = [];

  private readonly cells = contentChildren(ReportCell);
  protected readonly templates = computed(
    () => new Map(this.cells().map(({ reportCell, template }) => [reportCell, template])),
  );
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnChanges(): void {
    // Another page is read from its top; rows that fold or unfold keep their place.
    if (this.lines.length && this.lines[0].row !== this.rows?.[0]) this.host.scrollTop = 0;
    this.layout = tableLayout(this.columns, this.frozen);
    this.totalTexts = this.layout.columns.map(({ text }) => this.totals && text?.(this.totals, -1));
    const rows = this.rows ?? [];
    const begun = this.layout.columns.map((column) => beginnings(column, rows));
    this.lines = rows.map((row, index) => ({
      row,
      shade: this.shade?.(row),
      cells: this.layout.columns
        .map((column, place) => ({
          column,
          text: column.text?.(row, index),
          beginning: begun[place][index],
          rowspan: column.rowspan?.(row) ?? 1,
          isWarning: column.warns?.(row),
          isLink: !!column.tap && (column.canTap?.(row) ?? true),
        }))
        .filter(({ rowspan }) => rowspan),
    }));
  }

  protected follow(event: Event, { column }: Cell<Row>, row: Row): void {
    event.stopPropagation();
    column.tap!(row);
  }
}
