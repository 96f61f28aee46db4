import { inject } from '@angular/core';
import { concatMap, type ObservableInput } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { sender } from '../sender';

/** How a form ends that asks both before it is sent and before it is given up; a field of its page. */
export class AskingForm {
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  save(write: () => ObservableInput<unknown>): void {
    this.dialogs
      .confirm('确认保存？')
      .pipe(concatMap(() => this.sending.run(write, { done: '保存成功！', failed: '保存失败，请重试！' })))
      .subscribe(() => this.nav.close());
  }

  leave(): void {
    this.dialogs
      .confirm('数据未保存，是否确认放弃？', { header: '放弃录入', isDestructive: true })
      .subscribe(() => this.nav.close());
  }
}
