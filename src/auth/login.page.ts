import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { EMPTY, catchError, defer, finalize, map, of, switchMap, type Observable } from 'rxjs';
import { NetworkService } from '@app/core/connection/network-service';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { isInitialPassword } from '@app/core/user/password-rules';
import { Velmor } from '@app/core/velmor';
import { CaptchaDirective } from './captcha.directive';

interface CaptchaProof {
  code: string;
  sign: string;
}

const OFFLINE = '无网络，请检查网络连接';

/** Its fields are plain inputs: Ionic's would add a twentieth to the script that the first screen waits for. */
@Component({
  selector: 'login-page',
  imports: [CaptchaDirective, IonButton, IonContent, IonSpinner, ReactiveFormsModule],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export default class LoginPage implements OnInit, OnDestroy {
  readonly name = Velmor.config.get('name');
  readonly form = new FormGroup({
    username: new FormControl('', { nonNullable: true, validators: Validators.required }),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  @ViewChild(CaptchaDirective) code?: CaptchaDirective;
  showsPassword = false;
  isBusy = false;
  /** Stands above the button, where it covers nothing, until the next try. */
  error = '';

  private readonly nav = inject(Navigator);
  private readonly auth = inject(AuthService);
  private readonly network = inject(NetworkService);
  private wasOnline = true;
  private timer?: ReturnType<typeof setInterval>;

  ngOnInit(): void {
    this.timer = setInterval(() => this.check(), 3000);
  }

  ngOnDestroy(): void {
    clearInterval(this.timer);
  }

  doLogin(): void {
    if (this.form.invalid || this.isBusy) return;
    const { username, password } = this.form.getRawValue();
    this.isBusy = true;
    this.error = '';
    this.vcode()
      .pipe(
        switchMap((proof) => {
          if (proof) return this.auth.login({ username, password, grant_type: 'rsa', ...proof }, this.confirm);
          this.error = this.isOnline ? '验证失败' : OFFLINE;
          this.refreshCaptcha();
          return EMPTY;
        }),
        finalize(() => (this.isBusy = false)),
      )
      .subscribe({ next: () => this.nav.close(true), error: (failure) => this.explain(failure) });
  }

  topassword(): void {
    this.nav.push(() => import('./retrieve-password.page'));
  }

  /** Proves the drawn code to the server; null when the server can't be asked. */
  vcode(): Observable<CaptchaProof | null> {
    const { security } = this.auth.api;
    const drawn = this.code?.ins?.options.code.toLowerCase();
    const code = drawn ?? String(Date.now());
    const proof = { code, sign: security.connection.sign(code) };
    if (drawn === undefined) return of(proof);
    return defer(() => security.validateCode(proof.code, proof.sign, { token: false })).pipe(
      map(() => proof),
      catchError(() => of(null)),
    );
  }

  /** Who still has his initial password changes it first: the login ends here and nothing of it is stored. */
  private readonly confirm = (answer: { access_token: string }): Observable<{ access_token: string }> => {
    if (!Velmor.config.get('usePassword')) return of(answer);
    const { username, password } = this.form.getRawValue();
    if (!isInitialPassword(username, password)) {
      this.refreshCaptcha();
      return of(answer);
    }
    this.auth.api.security.setToken(answer.access_token);
    this.form.controls.password.reset();
    this.nav.push(() => import('./change-password.page'), { u: username, showClose: true });
    return EMPTY;
  };

  private explain(failure: { code?: unknown; msg?: string; status?: number }): void {
    if (failure?.code && failure.msg) {
      this.error = `信息:${failure.msg}`;
      return;
    }
    const status = Number(failure?.status);
    // A server that is too busy says nothing of the account.
    const isSilent = [0, 408, 429].includes(status) || status >= 500;
    if (!this.isOnline) this.error = OFFLINE;
    else this.error = isSilent ? '服务器没有响应，请稍后再试' : '此帐号未绑定工程';
    this.refreshCaptcha();
  }

  /** The service looks only seconds after the start, and when something changes. */
  private get isOnline(): boolean {
    this.network.getStates();
    return this.network.isOnline();
  }

  private refreshCaptcha(): void {
    this.code?.ins?.refresh();
  }

  /** One warning for each spell offline. */
  private check(): void {
    const { isOnline } = this;
    if (this.wasOnline && !isOnline) this.error = OFFLINE;
    else if (isOnline && this.error === OFFLINE) this.error = '';
    this.wasOnline = isOnline;
  }
}
