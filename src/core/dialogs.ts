import { Injectable, Injector, inject, runInInjectionContext, type Type } from '@angular/core';
import type { AlertInput, AlertOptions, OverlayEventDetail, ToastButton } from '@ionic/core';
import { AsyncSubject, defer, filter, finalize, from, map, type MonoTypeOperatorFunction, type Observable } from 'rxjs';
import { mayOpen, openOverlay, REQUIRED } from './ionic/overlays';

export interface Choice<Value> {
  text: string;
  value: Value;
  icon?: string;
  /** Shown in red: the choice deletes something. */
  isDestructive?: boolean;
}

interface Question {
  header?: string;
  ok?: string;
  cancel?: string;
  cssClass?: string;
  /** Makes the button red: it deletes, or gives up what was typed. A button that reads 删除 is red anyway. */
  isDestructive?: boolean;
}

interface Prompt<Values> extends Pick<Question, 'header' | 'ok' | 'cancel'> {
  message?: string;
  /** While it answers false, the alert stays open. */
  accepts?: (values: Values) => boolean;
}

/** Called ahead of the first notice, which may well be that the network has gone. */
export const loadNotices = () => import('./ionic/notice-controllers');

/**
 * Short questions and notices. Each opens at once; its stream yields once when the user agrees or chooses,
 * and just completes when he does not. Their components come later than the first screen.
 */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private notice?: Promise<HTMLIonToastElement>;
  private noticeGone?: Promise<unknown>;

  /** Takes the place of the notice before. */
  toast(message: string, duration = 3000, buttons: ToastButton[] = []): void {
    const before = this.notice;
    this.notice = loadNotices().then(async ({ ToastController }) => {
      const toast = await this.injector.get(ToastController).create({ message, duration, buttons, position: 'middle' });
      void (await before)?.dismiss();
      void toast.present();
      return toast;
    });
    this.noticeGone = this.notice.then((toast) => toast.onDidDismiss());
  }

  /** Waits until no notice is on the screen. */
  async afterNotices(): Promise<void> {
    let gone: unknown;
    while (gone !== this.noticeGone) await (gone = this.noticeGone);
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
    let isOver = false;
    const shown = Promise.all([mayOpen(), loadNotices()]).then(async ([may, { LoadingController }]) => {
      if (isOver || !may) return undefined;
      const loading = await this.injector.get(LoadingController).create({ message });
      await loading.present();
      return loading;
    });
    return () => {
      isOver = true;
      void shown.then((loading) => loading?.dismiss());
    };
  }

  /** A notice with one button. */
  alert(message: string, header = '提示', button = '确定'): Observable<true> {
    return this.ask({ header, message, buttons: [{ text: button, role: 'confirm' }] }, () => true);
  }

  confirm(
    message: string,
    { header = '提示', ok = '确定', cancel = '取消', cssClass = '', isDestructive }: Question = {},
  ): Observable<true> {
    return this.ask({ header, message, cssClass, buttons: twoButtons(ok, cancel, isDestructive) }, () => true);
  }

  /** Yields true for 是 and false for 否. A tap beside the question or a doubled tap answers nothing. */
  yesOrNo(message: string, yes = '是'): Observable<boolean> {
    return this.ask({ header: '提示', message, buttons: twoButtons(yes, '否') }, () => true, false);
  }

  /** A question that the login itself asks. All others wait until the login has closed. */
  confirmAtLogin(
    message: string,
    { header = '提示', ok = '确定', cancel = '取消', isDestructive }: Question,
  ): Observable<true> {
    return this.ask(
      { header, message, cssClass: REQUIRED, buttons: twoButtons(ok, cancel, isDestructive) },
      () => true,
    );
  }

  /** Yields what was typed, by the inputs' names. */
  prompt<Values = Record<string, string>>(
    inputs: AlertInput[],
    { header = '', message = '', ok = '确定', cancel = '取消', accepts }: Prompt<Values> = {},
  ): Observable<Values> {
    const [no, yes] = twoButtons(ok, cancel);
    const buttons = [no, { ...yes, handler: (values: Values) => !accepts || accepts(values) }];
    return this.ask({ header, message, inputs, buttons }, (data) => data.values as Values);
  }

  choose<Value>(choices: Choice<Value>[], header?: string, cancel = '取消'): Observable<Value> {
    const buttons = choices.map(({ text, icon, isDestructive }, index) => ({
      text,
      icon,
      data: index,
      role: isDestructive ? 'destructive' : undefined,
    }));
    const options = { header, buttons: [...buttons, { text: cancel, role: 'cancel' }] };
    const open = async () => {
      const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
      return openOverlay(JSON.stringify(options), () => this.injector.get(ActionSheetController).create(options));
    };
    return answerOf(open(), ({ data }) => choices[data]?.value);
  }

  /** A small component beside what was tapped. It answers through its parameter `close`. */
  popover<Content, Answer = any>(
    event: Event,
    component: Type<Content & { close: (answer?: Answer) => void }>,
    params?: Partial<Content>,
  ): Observable<Answer> {
    const open = async () => {
      const { PopoverController } = await import('@ionic/angular/popover-controller');
      const popovers = runInInjectionContext(this.injector, () => new PopoverController());
      const close = (value?: Answer) => void popovers.dismiss(value);
      return openOverlay(component, () => popovers.create({ component, componentProps: { ...params, close }, event }));
    };
    return answerOf(open(), ({ data }) => data);
  }

  private ask<Answer>(options: AlertOptions, read: (data: any) => Answer, refusal?: Answer): Observable<Answer> {
    const open = async () => {
      const { AlertController } = await import('@ionic/angular/alert-controller');
      return openOverlay(
        JSON.stringify(options),
        () => this.injector.get(AlertController).create(options),
        options.cssClass === REQUIRED,
      );
    };
    return answerOf(open(), ({ data, role }) => {
      if (role === 'confirm') return read(data);
      return role === 'cancel' ? refusal : undefined;
    });
  }
}

function answerOf<Answer>(
  dismissal: Promise<OverlayEventDetail | undefined>,
  read: (dismissal: OverlayEventDetail) => Answer | undefined,
): Observable<Answer> {
  const answer = new AsyncSubject<Answer>();
  from(dismissal)
    .pipe(
      map((detail) => detail && read(detail)),
      filter((value) => value !== undefined),
    )
    .subscribe(answer);
  return answer;
}

function twoButtons(ok: string, cancel: string, isDestructive = ok.includes('删除')) {
  return [
    { text: cancel, role: 'cancel' },
    { text: ok, role: 'confirm', cssClass: isDestructive ? 'destructive' : undefined },
  ];
}
