import { Component, ContentChild, Input, type TemplateRef } from '@angular/core';

/** One page of a `tabset`. An `<ng-template #heading>` inside it stands before its title. */
@Component({
  selector: 'tab',
  template: `
    @if (active) {
      <ng-content></ng-content>
    }
  `,
  // Without this the browser shows the title a second time, as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class TabComponent {
  @Input() title = '';
  @Input() active = false;
  /** Only looks so: a tap opens the tab all the same. */
  @Input() disabled = false;
  @ContentChild('heading') readonly headingTemplate?: TemplateRef<unknown>;
}
