import { inject } from '@angular/core';
import { lastValueFrom } from 'rxjs';
import type { NetworkService } from '@app/core/connection/network-service';
import { Dialogs, loadNotices } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { restart } from '@app/platform/kept-build';

/**
 * Shows the notices and questions that the whole app sends over the event bus. Whether the network is there, the login
 * says itself.
 */
export function showAppNotices(isSignedIn: () => boolean): void {
  const dialogs = inject(Dialogs);
  addEventListener('pointerdown', () => loadNotices().catch(Velmor.error()), { once: true });
  const scope = {};
  const toast = (notice?: { message?: string }) => {
    if (notice?.message) dialogs.toast(notice.message);
  };
  for (const name of ['message:toast', 'toast:message', 'error:toast'] as const) Velmor.events.on(name, toast, scope);

  Velmor.events.on(
    'app:question',
    (question) => {
      const { message, ok } = question;
      question.answer = lastValueFrom(dialogs.confirm(message, { ok, cssClass: 'above-busy' }), {
        defaultValue: false,
      });
    },
    scope,
  );

  Velmor.events.on('error:file', () => dialogs.toast('本地数据文件已损坏，原文件已另存备份'), scope);
  Velmor.events.on(
    'error:request',
    ({ error }) => dialogs.toast(error?.msg ?? error?.message ?? '请求失败，请稍后重试'),
    scope,
  );

  // To try again is no use: only a restart asks for the missing part anew.
  const restartApp = () => restart().then((isRestarting) => isRestarting || dialogs.toast('连不上服务器，请检查网络'));
  Velmor.events.on(
    'error:import',
    () =>
      dialogs.toast('这部分应用未能下载，请在有网络时重新启动', 10_000, [{ text: '重新启动', handler: restartApp }]),
    scope,
  );

  let wasOnline = true;
  Velmor.events.on(
    'network:changed',
    async (network: NetworkService) => {
      // That an upload is done matters more.
      await dialogs.afterNotices();
      const isOnline = network.modeIsOnline();
      if (isSignedIn() && isOnline !== wasOnline)
        dialogs.toast(isOnline ? '网络已恢复' : '网络已断开，可继续离线工作', 2000);
      wasOnline = isOnline;
    },
    scope,
  );
}
