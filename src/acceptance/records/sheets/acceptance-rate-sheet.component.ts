/*
 * Draws a table of the general items with a verdict, a pass rate and a deviation for each party.
 * Each change of an input rebuilds `lines` from the rows and the map of checks: `partyRecords`
 * picks one record per party, and `figuresOf` makes three texts of it. The template lays these
 * nine texts out flat, so their order has to match the two header rows. Without a map or without
 * rows nothing is drawn.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import type { AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { percentText } from '@app/measure/checks/party-fields';
import { PARTY_NAMES, partyRecords } from '../party-records';
import { rateOf, toleranceOf, type MatterMap, type TargetRow } from '../target-rows';

/** A rate must lie above it, and the item have passed: a single burst fails it at any rate. */
const PASS_RATE = 0.9;

/**
 * The texts come in the order of the headers: verdict, rate, deviation. A rate of 0.95 with a
 * passed result gives 合格; exactly 0.9 doesn't, as the comparison is strict.
 */
function figuresOf(
  { target }: TargetRow,
  record: AcceptanceTarget | undefined,
  deviation: 'maxOffsetValue' | 'offset',
) {
  // Three dashes, not an empty list, keep the next party's figures under their own headers.
  if (!record) return ['-', '-', '-'];
  const rate = rateOf(target, record);
  // `Number` lets figures sent as text compare too. A missing rate becomes NaN, which is above
  // nothing, so the item fails.
  const isPassed = Number(rate) > PASS_RATE && Number(record.result) === PointResult.Pass;
  const verdict = isPassed ? '合格' : '不合格';
  // `??` keeps a deviation of 0 as "0"; only a missing or empty one ends as a dash.
  return [verdict, percentText(rate) || '-', String(record[deviation] ?? '') || '-'];
}

/** The parties' verdicts, pass rates and deviations on the general items. */
@Component({
  selector: 'acceptance-rate-sheet',
  template: `
    @if (lines.length) {
      <div class="form">
        <table>
          <thead>
            <tr>
              <th rowspan="2" [colSpan]="maxNameLength">项目</th>
              <th rowspan="2">允许偏差</th>
              @for (party of parties; track party) {
                <th colspan="3">{{ party }}</th>
              }
            </tr>
            <tr>
              @for (party of parties; track party) {
                <th>结果</th>
                <th>合格率</th>
                <th>{{ $last ? '偏差' : '最大偏差' }}</th>
              }
            </tr>
          </thead>
          <tbody>
            @for (line of lines; track line.id) {
              <tr>
                @for (cell of line.names; track $index) {
                  <td class="name" [colSpan]="cell.colspan" [rowSpan]="cell.rowspan">{{ cell.name }}</td>
                }
                <td class="word">{{ line.tolerance }}</td>
                @for (figure of line.figures; track $index) {
                  <td class="word" [class.refused]="figure === '不合格'">{{ figure }}</td>
                }
              </tr>
            }
          </tbody>
        </table>
      </div>
    }
  `,
  styleUrl: '../sheet.css',
})
export class AcceptanceRateSheetComponent implements OnChanges {
  @Input() matterMap?: MatterMap;
  /** The general items. */
  @Input() targetTransTListType2: TargetRow[] = [];
  /**
   * The number of name columns, over which the header of the items spans.
   */
  @Input() maxNameLength = 1;

  lines: (TargetRow & { tolerance: string; figures: string[] })[] = [];

  protected readonly parties = PARTY_NAMES;

  ngOnChanges(): void {
    const { matterMap } = this;
    // Without a map the list is empty and the callback never runs, which is what makes
    // `matterMap!` hold inside it.
    this.lines = (matterMap ? this.targetTransTListType2 : []).map((row) => {
      const [contractor, supervisor, owner] = partyRecords(matterMap!, row.id);
      // The owner's column shows `offset`, where the other two show `maxOffsetValue`; the template
      // changes its last header to match.
      const figures = [
        ...figuresOf(row, contractor, 'maxOffsetValue'),
        ...figuresOf(row, supervisor, 'maxOffsetValue'),
        ...figuresOf(row, owner, 'offset'),
      ];
      return { ...row, tolerance: toleranceOf(row.target), figures };
    });
  }
}
