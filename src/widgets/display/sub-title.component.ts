import { Component, Input } from '@angular/core';

/** The title of a section. Its content stands at the end of the line. */
@Component({
  selector: 'qv-sub-title',
  template: `
    <div class="sub-title">
      {{ title }}
      <ng-content></ng-content>
    </div>
  `,
  host: { '[attr.title]': 'null' },
})
export class SubTitleComponent {
  @Input() title = '';
}
