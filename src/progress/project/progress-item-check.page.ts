import { Component, type OnInit } from '@angular/core';
import { ProgressItemSelectPage } from './progress-item-select.page';

/** Its flag is another, and stays from the last opening when no item is given. */
@Component({
  selector: 'progress-item-check',
  templateUrl: './progress-item-list.html',
  styleUrl: '../../widgets/popover/popover.css',
})
export class ProgressItemCheckPage extends ProgressItemSelectPage implements OnInit {
  protected override readonly flag = 'check';

  override ngOnInit(): void {
    if (this.item) super.ngOnInit();
  }
}
