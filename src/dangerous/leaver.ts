import { inject } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';

/** A field of a page: closes it, and asks first where that would cost the user something. */
export function leaver(): (isChanged: boolean | Promise<boolean>) => Promise<void> {
  const nav = inject(Navigator);
  const dialogs = inject(Dialogs);
  return async (isChanged) => {
    const question = { ok: '是', cancel: '否', isDestructive: true };
    if (await isChanged) dialogs.confirm('当前信息未保存，确定退出吗？', question).subscribe(() => nav.close());
    else nav.close();
  };
}
