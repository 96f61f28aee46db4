import { Injectable, Injector, inject, type Type } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import type { ActionSheetOptions, AlertInput, AlertOptions } from '@ionic/core';
import { AsyncSubject, Observable, defer, finalize, type MonoTypeOperatorFunction } from 'rxjs';

export interface Choice<Value> {
  text: string;
  value: Value;
  icon?: string;
  /** Shown in red: the choice deletes something. */
  isDestructive?: boolean;
}

/**
 * Short questions and notices. Each opens at once; its stream yields once when the user agrees or chooses,
 * and just completes when he does not.
 */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly toasts = inject(ToastController);
  private readonly loadings = inject(LoadingController);
  private readonly injector = inject(Injector);
  private readonly popovers = inject(PopoverController);

  toast(message: string, duration = 3000): void {
    void this.toasts
      .create({ message, duration, position: 'middle', cssClass: 'app-toast' })
      .then((toast) => toast.present());
  }

  /** Shows a busy indicator from subscription until the stream ends, in whatever way. */
  loading<T>(message?: string): MonoTypeOperatorFunction<T> {
    return (source: Observable<T>) =>
      defer(() => {
        const hide = this.showLoading(message);
        return source.pipe(finalize(hide));
      });
  }

  /** For work that is no stream; returns the function that hides the indicator again. */
  showLoading(message?: string): () => void {
    const shown = this.loadings.create({ message }).then(async (loading) => {
      await loading.present();
      return loading;
    });
    return () => void shown.then((loading) => loading.dismiss());
  }

  /** A notice with one button. */
  alert(message: string, header = '提示', button = '确定'): Observable<true> {
    return this.ask({ header, message, buttons: [{ text: button, role: 'confirm' }] }, () => true);
  }

  confirm(message: string, { header = '提示', ok = '确定', cancel = '取消', cssClass = '' } = {}): Observable<true> {
    return this.ask({ header, message, cssClass, buttons: twoButtons(ok, cancel) }, () => true);
  }

  /** Yields what was typed, by the inputs' names. */
  prompt<Values = Record<string, string>>(
    inputs: AlertInput[],
    { header = '', message = '', ok = '确定', cancel = '取消' } = {},
  ): Observable<Values> {
    return this.ask({ header, message, inputs, buttons: twoButtons(ok, cancel) }, (data) => data.values as Values);
  }

  choose<Value>(choices: Choice<Value>[], header?: string, cancel = '取消'): Observable<Value> {
    const answer = new AsyncSubject<Value>();
    const buttons = choices.map(({ text, icon, isDestructive }, index) => ({
      text,
      icon,
      data: index,
      role: isDestructive ? 'destructive' : undefined,
    }));
    void this.createSheet({ header, buttons: [...buttons, { text: cancel, role: 'cancel' }] }).then(async (sheet) => {
      void sheet.onWillDismiss<number>().then(({ data }) => {
        if (data !== undefined) answer.next(choices[data].value);
        answer.complete();
      });
      await sheet.present();
    });
    return answer;
  }

  /** A small component beside what was tapped. It answers through its parameter `close`. */
  popover<Content, Answer = any>(
    event: Event,
    component: Type<Content & { close: (answer?: Answer) => void }>,
    params?: Partial<Content>,
  ): Observable<Answer> {
    const answer = new AsyncSubject<Answer>();
    const close = (value?: Answer) => void this.popovers.dismiss(value);
    void this.popovers.create({ component, componentProps: { ...params, close }, event }).then(async (popover) => {
      void popover.onWillDismiss<Answer>().then(({ data }) => {
        if (data !== undefined) answer.next(data);
        answer.complete();
      });
      await popover.present();
    });
    return answer;
  }

  /** Questions come later than the first screen, and so do their components. */
  private async createAlert(options: AlertOptions) {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    return this.injector.get(AlertController).create(options);
  }

  private async createSheet(options: ActionSheetOptions) {
    const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
    return this.injector.get(ActionSheetController).create(options);
  }

  private ask<Answer>(options: AlertOptions, read: (data: any) => Answer): Observable<Answer> {
    const answer = new AsyncSubject<Answer>();
    void this.createAlert(options).then(async (alert) => {
      void alert.onWillDismiss().then(({ data, role }) => {
        if (role === 'confirm') answer.next(read(data));
        answer.complete();
      });
      await alert.present();
    });
    return answer;
  }
}

function twoButtons(ok: string, cancel: string) {
  return [
    { text: cancel, role: 'cancel' },
    { text: ok, role: 'confirm' },
  ];
}
