/*
 * Lays out the recorded values of a point as a small table. Setting `values` works out the header
 * and the lines at once, and the template only draws them. Plain values make a single line under
 * the header; merged ones make a line for each title and no header.
 */
import { Component, Input } from '@angular/core';
import { PointResult } from '@app/api/v2/checks/batch.model';
import {
  findDistinct,
  getValues,
  pointValuesInfo,
  type PointValueCell,
  type PointValuesRow,
} from '@app/measure/entry/point-values';
import { isLimitValue, isPointsInput } from '@app/measure/formula/measure-codes';

interface Line {
  /** Only of merged secondaries. */
  title?: string;
  /**
   * Undefined leaves the cell out. The template compares with undefined, so a design value of 0 is
   * still drawn.
   */
  design?: string | number;
  cells: { value: string; deviation?: string | number; colour?: string }[];
}

/**
 * A result without an entry, such as a pass, gives undefined and so no class on the cell. The
 * names must match the classes in the styles below.
 */
const colours: Record<number, string | undefined> = { [PointResult.Fail]: 'yellow', [PointResult.Burst]: 'red' };

/** The values of a measured point, with the design value and the deviation of each one that did not pass. */
@Component({
  selector: 'point-values',
  template: `
    @if (header) {
      <b>{{ header }}</b>
    }
    <table>
      @for (line of lines; track $index) {
        <tr>
          @if (line.title !== undefined) {
            <th>{{ line.title }}</th>
          }
          @if (line.design !== undefined) {
            <td>
              <small>设计值</small>
              {{ line.design }}
            </td>
          }
          @for (cell of line.cells; track $index) {
            <td [class]="cell.colour">
              {{ cell.value }}
              @if (cell.deviation !== undefined) {
                <small class="deviation">{{ cell.deviation }}</small>
              }
            </td>
          }
        </tr>
      }
    </table>
  `,
  styles: `
    :host {
      display: block;
      overflow-x: auto;
      color: var(--text);
      font-size: 16px;
      line-height: 22px;
      text-align: center;
    }
    table {
      width: 100%;
      border-collapse: collapse;
    }
    th,
    td {
      min-width: 44px;
      padding: 4px 6px;
      border: 1px solid var(--line);
      white-space: nowrap;
    }
    th {
      font-size: 14px;
    }
    small {
      display: block;
      font-size: 14px;
    }
    .deviation {
      color: var(--red);
      font-weight: 600;
    }
    .yellow {
      background: #ffe27a;
    }
    .red {
      background: var(--red);
      color: #fff;
    }
    :is(.yellow, .red) .deviation {
      color: inherit;
    }
  `,
})
export class PointValuesComponent {
  protected header?: string;
  protected lines: Line[] = [];

  @Input({ required: true }) set values(rows: PointValuesRow[] | undefined) {
    const info = pointValuesInfo(rows ?? []);
    const hasDesign = isLimitValue(info.formula);
    // Merged lines stay uncoloured whatever their results are.
    const isColoured = !info.merge && isPointsInput(info.formula);
    // `block` tells findDistinct which merged line is meant, as one value can occur in several:
    // with 39 in both lines and a deviation of -11 noted for the second, only the second 39 shows
    // it.
    const shown = (cells: PointValueCell[], block?: number) =>
      cells.map(({ value, result, tags }) => ({
        value,
        deviation: result === PointResult.Pass ? undefined : findDistinct(tags, value, block),
        colour: isColoured ? colours[result] : undefined,
      }));

    this.header = info.merge ? undefined : info.title[0];
    // The values of all titles lie one after another, and each title's share starts with its
    // design value. With 6 values and 2 titles, title 0 reads index 0 and title 1 reads index 1 *
    // 6 / 2 = 3.
    this.lines = info.merge
      ? info.title.map((title, block) => ({
          title,
          design: hasDesign
            ? info.values[Math.floor((block * info.values.length) / info.title.length)].value
            : undefined,
          cells: shown(getValues(info, block), block),
        }))
      : [{ design: hasDesign ? info.limitValue : undefined, cells: shown(info.values) }];
  }
}
