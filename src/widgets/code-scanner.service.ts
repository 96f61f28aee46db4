import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError, defer, filter, finalize, map, type Observable } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { hasCodeScanner, scanCode } from '@app/platform/camera/code-scanner';
import { failureText } from './sender';

/** Reads a QR code or bar code. Without a scanner, as in a browser, the user types it. */
@Injectable({ providedIn: 'root' })
export class CodeScanner {
  private readonly dialogs = inject(Dialogs);
  private isOpen = false;

  /** Yields the code once. It just completes when the user gives up, and after a failure, which it tells him. */
  scan(): Observable<string> {
    return defer(() => {
      if (this.isOpen) return EMPTY;
      this.isOpen = true;
      return (hasCodeScanner() ? defer(scanCode) : this.ask()).pipe(finalize(() => (this.isOpen = false)));
    }).pipe(
      filter((code): code is string => !!code),
      catchError((failure) => {
        Velmor.error()(failure);
        this.dialogs.toast(failureText(failure, '扫码失败，请重试'));
        return EMPTY;
      }),
    );
  }

  private ask(): Observable<string | undefined> {
    return this.dialogs
      .prompt<{ code: string }>([{ name: 'code', placeholder: '请输入二维码或条形码的内容' }], { header: '扫码' })
      .pipe(map(({ code }) => code.trim()));
  }
}
