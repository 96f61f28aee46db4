/*
 * Lists label and value pairs read from the draft once, on init; later edits do not show.
 */
import { Component, Input, type OnInit } from '@angular/core';
import { supplyTypes } from '../store/material-config';
import type { MaterialDraft } from './material-draft';

/** The head of a downloaded record, only to be read. */
@Component({
  selector: 'material-summary',
  template: `
    <div class="list">
      @for (field of fields; track field[0]) {
        <div class="field">
          <span>{{ field[0] }}</span>
          <span>{{ field[1] }}</span>
        </div>
      }
    </div>
  `,
})
export class MaterialSummary implements OnInit {
  @Input({ required: true }) draft!: MaterialDraft;

  /**
   * Label first, then value; the label is the tracking key, so no two may be equal.
   */
  protected fields: (string | null | undefined)[][] = [];

  ngOnInit(): void {
    const { data, rows, material, brands } = this.draft;
    const { unit, places } = this.draft.entry;
    // The filter drops each pair whose value is empty, so no bare label is shown. The time is cut
    // to its day: "2024-05-01T08:30:00" becomes "2024-05-01".
    this.fields = [
      ['材料类型', material?.name],
      ['计量单位', unit],
      ['合同约定品牌', rows[0]?.contractClaim],
      ['进场品牌', brands],
      ['使用部位', places],
      ['供货方式', supplyTypes[data.supplyType]],
      ['供货方', data.unitName],
      ['送货单编号', data.extend1],
      ['监理验收人', data.superName],
      ['项目验收人', data.partyName],
      ['进场时间', data.approachDate?.slice(0, 10)],
      ['备注', data.remark],
    ].filter(([, value]) => value);
  }
}
