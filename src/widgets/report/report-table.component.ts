import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  computed,
  contentChildren,
  effect,
  inject,
  viewChildren,
  type OnChanges,
  type OnDestroy,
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

/** Rows that are drawn together while they are in sight or near. */
interface Part<Row> {
  /** The place of its first row. */
  start: number;
  rows: Row[];
  /** Missing while it only keeps their room. */
  lines?: { row: Row; shade?: RowShade; cells: Cell<Row>[] }[];
  /** In pixels: when it was drawn last, or what is expected. */
  height: number;
}

/** As many rows as a slow phone draws without a stall while the table scrolls. */
const PART = 10;
/** A table of so many rows is drawn whole. */
const SHORT = 60;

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
export class ReportTable<Row> implements OnChanges, OnDestroy {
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
  protected parts: Part<Row>[] = [];
  protected totalTexts: Cell<Row>['text'][] = [];
  /** Tells a screen reader how many rows there are, since not all are drawn. */
  protected rowCount?: number;
  protected headRows = 0;

  private readonly cells = contentChildren(ReportCell);
  protected readonly templates = computed(
    () => new Map(this.cells().map(({ reportCell, template }) => [reportCell, template])),
  );
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changes = inject(ChangeDetectorRef);
  private readonly bodies = viewChildren<ElementRef<HTMLElement>>('body');
  private readonly observer = new IntersectionObserver((entries) => this.look(entries), {
    root: this.host,
    rootMargin: '600px 0px',
  });
  private begun: (string | undefined)[][] = [];
  private rowHeight = 44;

  constructor() {
    effect(() => {
      this.observer.disconnect();
      for (const { nativeElement } of this.bodies()) this.observer.observe(nativeElement);
    });
  }

  ngOnChanges(): void {
    const before = this.parts;
    const rows = this.rows ?? [];
    // Another page is read from its top; rows that fold or unfold keep their place.
    if (before.length && before[0].rows[0] !== rows[0]) this.host.scrollTop = 0;
    this.layout = tableLayout(this.columns, this.frozen);
    this.totalTexts = this.layout.columns.map(({ text }) => this.totals && text?.(this.totals, -1));
    this.begun = this.layout.columns.map((column) => beginnings(column, rows));
    this.headRows = this.layout.heads.length + Number(!!this.totals);
    this.rowCount = rows.length > SHORT ? this.headRows + rows.length : undefined;
    this.parts = this.divide(rows);
    for (const [place, part] of this.parts.entries()) {
      part.height = before[place]?.rows[0] === part.rows[0] ? before[place].height : part.rows.length * this.rowHeight;
      if (!place || before[place]?.lines) part.lines = this.linesOf(part);
    }
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }

  protected follow(event: Event, { column }: Cell<Row>, row: Row): void {
    event.stopPropagation();
    column.tap!(row);
  }

  /** A part doesn't begin below a cell that reaches into it. */
  private divide(rows: readonly Row[]): Part<Row>[] {
    const parts: Part<Row>[] = [];
    const size = this.rowCount ? PART : SHORT;
    for (const [start, row] of rows.entries()) {
      const part = parts.at(-1);
      const isTorn = this.layout.columns.some(({ rowspan }) => rowspan?.(row) === 0);
      if (part && (isTorn || part.rows.length < size)) part.rows.push(row);
      else parts.push({ start, rows: [row], height: 0 });
    }
    return parts;
  }

  private linesOf({ start, rows }: Part<Row>): Part<Row>['lines'] {
    return rows.map((row, index) => ({
      row,
      shade: this.shade?.(row),
      cells: this.layout.columns
        .map((column, place) => ({
          column,
          text: column.text?.(row, start + index),
          beginning: this.begun[place][start + index],
          rowspan: column.rowspan?.(row) ?? 1,
          isWarning: column.warns?.(row),
          isLink: !!column.tap && (column.canTap?.(row) ?? true),
        }))
        .filter(({ rowspan }) => rowspan),
    }));
  }

  private look(entries: IntersectionObserverEntry[]): void {
    const parts = new Map(
      this.bodies().map(({ nativeElement }, place) => [nativeElement as Element, this.parts[place]]),
    );
    for (const { target, isIntersecting, boundingClientRect } of entries) {
      const part = parts.get(target);
      // Nothing has a height while the page is hidden.
      if (!part || !boundingClientRect.height) continue;
      if (part.lines) {
        part.height = boundingClientRect.height;
        this.rowHeight = part.height / part.rows.length;
      }
      part.lines = isIntersecting ? (part.lines ?? this.linesOf(part)) : undefined;
    }
    this.drawInPlace();
  }

  /** What is in sight stays there when other rows turn out higher than expected, and the end stays the end. */
  private drawInPlace(): void {
    const { host } = this;
    const topOf = (element: HTMLElement) => element.getBoundingClientRect().top;
    const isAtEnd = host.scrollTop > 0 && host.scrollTop + host.clientHeight > host.scrollHeight - 2;
    const seen = this.bodies().find(({ nativeElement }) => nativeElement.getBoundingClientRect().bottom > topOf(host));
    const before = seen && topOf(seen.nativeElement);
    this.changes.detectChanges();
    const moved = seen ? topOf(seen.nativeElement) - before! : 0;
    if (isAtEnd) host.scrollTop = host.scrollHeight;
    else if (moved) host.scrollTop += moved;
  }
}
