/*
 * Turns sheet items into table rows in two sections, control items and general items.
 * `ngOnChanges` splits the items, works out how many name columns the table needs and builds the
 * text of each cell in advance, so the template just loops over finished lines. The small
 * functions above the class each give one cell's text and fall back to a slash when there is
 * nothing to tell.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { TargetKind } from '@app/api/v2/checks/library.model';
import type { NameCell } from '@app/measure/checks/name-cells';
import { percentText, verdictOf } from '@app/measure/checks/party-fields';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { clauseOf, targetRows, toleranceOf, toleranceWithUnit } from '../records/target-rows';
import type { SheetItem } from './targets-sheet';

/**
 * Must stay a non-empty text, as it ends the `||` chains below that skip empty results.
 */
const NOTHING = '/';

/**
 * Such items have a verdict instead of measured points, so the three finding functions treat them
 * apart.
 */
const isJudgedByEye = ({ target }: SheetItem) => target.formula === TargetFormula.PassFail;

/**
 * Takes the first text that is not empty: the tolerance with its unit, the bare tolerance, then
 * the clause.
 */
const getSpec = ({ target }: SheetItem) =>
  toleranceWithUnit(target) || toleranceOf(target) || clauseOf(target) || NOTHING;

/**
 * For measured items this is the required number, then the number of points taken: 5 required and
 * 3 taken gives `5 / 3`. With no required number and no points it is `- / 0`.
 */
function getSampling(item: SheetItem): string {
  if (!item.record) return NOTHING;
  if (isJudgedByEye(item)) return '全数';
  return `${item.target.measurementsNumber || '-'} / ${item.record.values?.length ?? 0}`;
}

/**
 * Gives the library's own wording of the verdict for items judged by eye, and a count for measured
 * ones: three points of which two pass become `抽查3处` and `合格2处`. The line break between them shows
 * because `.finding` is styled with `pre-line`.
 */
function getRecords(item: SheetItem): string {
  const { record, target } = item;
  if (!record) return NOTHING;
  if (isJudgedByEye(item)) {
    // The keys must match the texts that `verdictOf` returns, since its result is used as the
    // index.
    const words = { 合格: target.checkOkDescription || '符合', 不合格: target.checkNotOkDescription || '不符合' };
    const verdict = verdictOf(record.result);
    return verdict ? words[verdict] : NOTHING;
  }
  const points = record.values ?? [];
  // `Number` lets a result that arrives as text still equal the numeric enum member.
  const passed = points.filter(({ result }) => Number(result) === PointResult.Pass);
  return points.length ? `抽查${points.length}处\n合格${passed.length}处` : NOTHING;
}

/**
 * A measured item shows its rate only if it has points, so a rate of 1 reads `100%` and a record
 * without points gets the slash. An item judged by eye shows its verdict, and the template marks
 * the cell when that text is exactly `不合格`.
 */
function getRates(item: SheetItem): string {
  const { record } = item;
  const hasRate = !isJudgedByEye(item) && record?.values?.length;
  return (hasRate ? percentText(record.rate) : isJudgedByEye(item) && verdictOf(record?.result)) || NOTHING;
}

/** The items of an acceptance record as the official form lists them, the control items first. */
@Component({
  selector: 'record-matrix',
  template: `
    <div class="form">
      <table>
        <thead>
          <tr>
            <th [colSpan]="level + 1">验收项目</th>
            <th>
              设计要求及
              <br />
              规范规定
            </th>
            <th>
              最小/实际
              <br />
              抽样数量
            </th>
            <th>检查记录</th>
            <th>检查结果</th>
          </tr>
        </thead>
        @for (section of sections; track section.title) {
          <tbody>
            @for (line of section.lines; track $index) {
              <tr>
                @if ($first) {
                  <th class="section" [rowSpan]="$count">{{ section.title }}</th>
                }
                @for (cell of line.names; track $index) {
                  <td class="name" [colSpan]="cell.colspan" [rowSpan]="cell.rowspan">{{ cell.name }}</td>
                }
                <td>{{ line.spec }}</td>
                @for (finding of line.findings; track $index) {
                  <td class="finding" [class.refused]="finding === '不合格'">{{ finding }}</td>
                }
              </tr>
            }
          </tbody>
        }
      </table>
    </div>
  `,
  styleUrl: '../records/sheet.css',
  styles: `
    .section {
      width: 24px;
    }
    .finding {
      min-width: 72px;
      white-space: pre-line;
    }
    .finding:not(.refused) {
      color: var(--text-soft);
    }
  `,
})
export class RecordMatrix implements OnChanges {
  @Input({ required: true }) items: SheetItem[] = [];

  /** The number of name columns. */
  level = 1;
  /**
   * `findings` follows the order of the last three column headings: sampling, records, result.
   */
  sections: { title: string; lines: { names: NameCell[]; spec: string; findings: string[] }[] }[] = [];

  /**
   * Rows are matched to items by index, so `targetRows` has to give one row per target in the
   * order passed in. A section without items gets no lines, and its title does not appear either.
   */
  ngOnChanges(): void {
    const targetsOf = (items: SheetItem[]) => items.map(({ target }) => target);
    const section = (title: string, items: SheetItem[]) => ({
      title,
      lines: targetRows(targetsOf(items), this.level).rows.map(({ names }, index) => ({
        names,
        spec: getSpec(items[index]),
        findings: [getSampling, getRecords, getRates].map((text) => text(items[index])),
      })),
    });
    // Compared as text, because `sheetItems` stores the kind as a string. Items that the library
    // lacks carry an empty kind there and so land in the general section.
    const control = this.items.filter(({ target }) => target.target === String(TargetKind.Control));
    const general = this.items.filter((item) => !control.includes(item));
    // Must be set before the sections are built, as `section` reads it. It is taken from all the
    // items together, so that both sections have the same number of name columns.
    this.level = targetRows(targetsOf(this.items)).levels;
    this.sections = [section('主控项目', control), section('一般项目', general)];
  }
}
