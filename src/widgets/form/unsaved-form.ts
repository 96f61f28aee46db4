import { inject } from '@angular/core';
import { of } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';

/** Closes a form, and asks first when that costs what the user has entered; a field of its page. */
export class UnsavedForm {
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private before = '';

  constructor(private readonly entered: () => unknown) {
    this.begin();
  }

  /** What the form says by now is no loss: it was filled in without the user, or as it was saved last. */
  begin(): void {
    this.before = JSON.stringify(this.entered());
  }

  leave(): void {
    const question = () => this.dialogs.confirm('内容尚未保存，是否放弃？', { ok: '放弃', isDestructive: true });
    const isChanged = JSON.stringify(this.entered()) !== this.before;
    (isChanged ? question() : of(true)).subscribe(() => this.nav.close());
  }
}
