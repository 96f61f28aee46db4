/*
 * Lays out the lines of a record as cards and leaves the inside of each card to the template that
 * the parent puts between the tags. That template is rendered once for every line, with the line
 * and its row as context.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, ContentChild, Input, TemplateRef } from '@angular/core';
import type { MaterialAcceptanceRow } from '@app/api/v2/materials/material.model';
import { MaterialHeading } from '../wizard/material-heading.component';

/** A card for each line of a record, under its material and brand. The template inside gets `line` and `row`. */
@Component({
  selector: 'result-rows',
  imports: [MaterialHeading, NgTemplateOutlet],
  template: `
    @for (row of rows; track row.id) {
      <material-heading [row]="row" [above]="rows[$index - 1]" />
      <div class="sub-title">{{ row.brandName }}</div>
      @for (line of row.approachDetails; track line.id) {
        <section class="card" [attr.aria-label]="line.modelName">
          <div class="row model">
            <b class="text">{{ line.modelName }}</b>
            {{ line.number }}{{ row.unit }}
          </div>
          <ng-container *ngTemplateOutlet="sections; context: { line, row }" />
        </section>
      }
    }
  `,
  styles: `
    .card {
      margin-top: 0;
    }
    .model {
      background: var(--pressed);
    }
  `,
})
export class ResultRows {
  /**
   * The order matters: each heading is also given the row before it, which is undefined for the
   * first.
   */
  @Input({ required: true }) rows!: MaterialAcceptanceRow[];
  /**
   * Being static, it is looked up before the first rendering, so the parent must not wrap the
   * template in a condition or a loop. The context has no `$implicit`, so variables are bound by
   * name, as in `let-line="line"`.
   */
  @ContentChild(TemplateRef, { static: true }) protected sections!: TemplateRef<unknown>;
}
