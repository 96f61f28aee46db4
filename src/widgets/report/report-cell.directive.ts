import { Directive, Input, TemplateRef, inject } from '@angular/core';

/** `<ng-template reportCell="photo" let-row>` inside a report table draws the cells of the columns with that `cell`. */
@Directive({ selector: 'ng-template[reportCell]' })
export class ReportCell {
  @Input({ required: true }) reportCell!: string;
  readonly template = inject(TemplateRef);
}
