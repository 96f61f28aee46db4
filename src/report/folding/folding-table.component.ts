import { Component, EventEmitter, Input, Output, type OnChanges } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable, type RowShade } from '@app/widgets/report/report-table.component';
import { setExpanded, unfolded, type FoldRow } from './fold-rows';

const SHADES: RowShade[] = ['strong', 'light'];

/** A report table whose rows fold. It adds the column of the names, and shows its content while it has no rows. */
@Component({
  selector: 'folding-table',
  imports: [IonIcon, ReportCell, ReportTable],
  template: `
    <report-table [columns]="allColumns" [rows]="shown" [shade]="shade" (rowTap)="tap($event)">
      <ng-content />
      <ng-template reportCell="corner">
        <div class="corner">
          @if (foldsAll) {
            <button class="link" (click)="openAll()">{{ isAll ? '全部收起' : '全部展开' }}</button>
          }
          {{ caption }}
        </div>
      </ng-template>
      <ng-template reportCell="name" let-row>
        <div class="name" [style.padding-left.px]="10 * depths.get(row)!">
          @if (row.children && !row.isUnmarked) {
            <ion-icon name="qv-triangle-down" [class.shut]="!row.expand" />
          }
          @if (row.children || leafTap.observed) {
            <button [class.link]="!row.children" [attr.aria-expanded]="row.children && !!row.expand">
              {{ row.name }}
            </button>
          } @else {
            <span>
              {{ row.name }}
              <small>{{ row.note }}</small>
            </span>
          }
        </div>
      </ng-template>
    </report-table>
  `,
  styleUrl: './folding-table.component.css',
})
export class FoldingTable<Row extends FoldRow> implements OnChanges {
  /** The first level. */
  @Input({ required: true }) rows: readonly Row[] = [];
  /** Those after the name. */
  @Input({ required: true }) columns: ReportColumns<Row> = [];
  /** Stands over the names. */
  @Input() caption = '';
  @Input() nameWidth = 168;
  /** Offers 全部展开 and 全部收起. */
  @Input() foldsAll = true;
  /** A row takes all below it along when it opens or shuts; otherwise they come back as they were. */
  @Input() cascades = false;
  /** A tap on a row that doesn't fold. */
  @Output() readonly leafTap = new EventEmitter<Row>();

  shown: Row[] = [];
  /** No row of the first level is shut. */
  isAll = true;

  protected allColumns: ReportColumns<Row> = [];
  protected depths = new Map<Row, number>();
  protected readonly shade = (row: Row) => SHADES[this.depths.get(row)!] ?? (row.children && 'light');

  ngOnChanges(): void {
    this.allColumns = [{ title: this.caption, head: 'corner', cell: 'name', width: this.nameWidth }, ...this.columns];
    this.show();
  }

  tap(row: Row): void {
    if (!row.children) return this.leafTap.emit(row);
    if (this.cascades) setExpanded([row], !row.expand);
    else row.expand = !row.expand;
    this.show();
  }

  openAll(): void {
    setExpanded(this.rows, !this.isAll);
    this.show();
  }

  private show(): void {
    this.depths = new Map(unfolded(this.rows));
    this.shown = [...this.depths.keys()];
    this.isAll = this.rows.every(({ expand }) => expand);
  }
}
