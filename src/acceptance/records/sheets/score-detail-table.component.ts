/*
 * Lists the single points that one kind of enterprise has measured, in a table for each of its
 * checks. `ngOnChanges` takes the checks of `type` from the map, names them for the captions and
 * has `scoreRow` build each row. A row holds its points already cut into lines, so the template
 * only loops over them.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import type { AcceptancePoint } from '@app/api/v2/checks/acceptance-batch.model';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { isPassMarker } from '@app/core/local/modules/measured-matter';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { toleranceWithUnit, type MatterMap, type TargetMap, type TargetRow } from '../target-rows';

/** Points on one line. */
const PRINT_SUM = 20;

/**
 * Captions by kind of enterprise. For the developer, a name in `levels` goes before the one here.
 */
const targetTypeMap: Record<number, string> = { 1: '监理单位', 2: '施工单位', 4: '第三方', 8: '项目部' };

/** Every point that one party has checked on the general items, a table for each of its checks. */
@Component({
  selector: 'score-detail-table',
  template: `
    @for (table of tables; track $index) {
      <div class="form">
        <table>
          <caption>{{ table.caption }}</caption>
          <thead>
            <tr>
              <th [colSpan]="maxNameLength + 1">项目</th>
              <th>允许偏差</th>
              <th class="points">检查点</th>
            </tr>
          </thead>
          <tbody>
            @for (row of table.rows; track row.id) {
              <tr>
                <td>{{ $index + 1 }}</td>
                @for (cell of row.names; track $index) {
                  <td class="name" [colSpan]="cell.colspan" [rowSpan]="cell.rowspan">{{ cell.name }}</td>
                }
                <td class="word">{{ row.tolerance }}</td>
                <td class="points">
                  @for (line of row.lines; track $index) {
                    <div class="line">
                      @for (point of line; track $index) {
                        <span class="word" [class.refused]="!point.isPassed">{{ point.text }}</span>
                      }
                    </div>
                  }
                </td>
              </tr>
            }
          </tbody>
        </table>
      </div>
    }
  `,
  styleUrl: '../sheet.css',
  styles: `
    .points {
      text-align: start;
    }
    .line {
      display: flex;
      gap: 2px;
      margin-block: 2px;
    }
    .line span {
      min-width: 24px;
      padding: 1px 3px;
      border: 1px solid var(--line);
      text-align: center;
    }
  `,
})
export class ScoreDetailTableComponent implements OnChanges {
  /** The party's kind of enterprise. */
  @Input({ required: true }) type!: number;
  /** Who made each of the developer's checks. */
  @Input() levels: string[] = [];
  /** The general items. */
  @Input() targetTransTListType2: TargetRow[] = [];
  @Input() maxNameLength = 1;
  /**
   * The tables keep the order of its checks, and `levels` has to follow the same order, since both
   * are read by one index.
   */
  @Input() matterMap?: MatterMap;

  tables: { caption: string; rows: ScoreRow[] }[] = [];

  ngOnChanges(): void {
    const rows = this.targetTransTListType2;
    // Without general items there are no tables, even if the party has checks.
    const checks = (rows.length && this.matterMap?.[this.type]) || [];
    const names = checks.map(
      (_, index) => (this.type === EnterpriseType.Developer && this.levels[index]) || targetTypeMap[this.type],
    );
    // Counts how often a name occurs, among all checks or only the first `until`. For 项目部, 公司, 项目部
    // the third caption is 项目部（第2次）, because the first three names hold it twice; 公司 occurs once
    // and gets no number.
    const turns = (name: string, until?: number) => names.slice(0, until).filter((one) => one === name).length;
    this.tables = checks.map((check, index) => ({
      caption: names[index] + (turns(names[index]) > 1 ? `（第${turns(names[index], index + 1)}次）` : ''),
      rows: rows.map((row) => scoreRow(row, check)),
    }));
  }
}

interface ScoreRow extends TargetRow {
  tolerance: string;
  /**
   * The outer list holds the printed lines, the inner one the points of a line.
   */
  lines: { text: string; isPassed: boolean }[][];
}

/**
 * Joins an item with what one check found of it. An item that the check doesn't hold keeps its
 * row, with no points in it.
 */
function scoreRow(row: TargetRow, check: TargetMap): ScoreRow {
  const shown = (point: AcceptancePoint) => {
    const isPassed = Number(point.result) === PointResult.Pass;
    const verdict = isPassed ? '合格' : '不合格';
    // An item that only passes or fails has no figure to show, nor has a point that is just a pass
    // marker. Both show the verdict in words; the others show their value, and the template marks
    // a failed one by its class.
    const hasNumbers = row.target.formula !== TargetFormula.PassFail && !isPassMarker(point);
    return { isPassed, text: hasNumbers ? point.values : verdict };
  };
  const points = check[row.id]?.values?.map(shown) ?? [];
  // 45 points give three lines, of 20, 20 and 5; no points give no line.
  const lines = Array.from({ length: Math.ceil(points.length / PRINT_SUM) }, (_, line) =>
    points.slice(line * PRINT_SUM, (line + 1) * PRINT_SUM),
  );
  // `toleranceWithUnit` is empty for an item whose values aren't compared with a limit, and a
  // slash fills that cell.
  return { ...row, tolerance: toleranceWithUnit(row.target) || '/', lines };
}
