/*
 * Takes a new password twice and sends it together with the mobile number and the code that the
 * previous page collected. The two input handlers keep the hint, the mismatch message and the
 * button in step with the fields. When the server accepts, ps turns false and the template swaps
 * the form for the success view, whose button leads back to the login page.
 */
import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonInputPasswordToggle } from '@ionic/angular/ion-input-password-toggle';
import { finalize } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { STRONG_PASSWORD_RULE, isStrongPassword } from '@app/core/user/password-rules';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';

@Component({
  selector: 'set-new-password',
  imports: [FormsModule, IonContent, IonIcon, IonInput, IonInputPasswordToggle, IonButton, PageHeader],
  template: `
    <page-header title="找回密码" (back)="ps ? close() : closes()" />
    <ion-content class="ion-padding">
      @if (ps) {
        <ion-input
          [(ngModel)]="onecode"
          (ngModelChange)="onpassword()"
          type="password"
          label="新密码"
          labelPlacement="stacked"
          fill="outline"
          autocomplete="new-password"
        >
          <ion-input-password-toggle slot="end" />
        </ion-input>
        <p class="form-hint" [class.form-error]="!numberdisableds">{{ rule }}</p>
        <ion-input
          [(ngModel)]="twocode"
          (ngModelChange)="twopassword()"
          type="password"
          label="再次输入新密码"
          labelPlacement="stacked"
          fill="outline"
          autocomplete="new-password"
        >
          <ion-input-password-toggle slot="end" />
        </ion-input>
        @if (!repeats) {
          <p class="form-error">两次密码不一致(或密码少于8位数)</p>
        }
        <ion-button class="submit" expand="block" size="large" [disabled]="ifsuccess" (click)="gotoretrieve()">
          确定
        </ion-button>
      } @else {
        <div class="success">
          <ion-icon name="qv-checked" />
          <h2>修改密码成功</h2>
          <p>请使用新密码登录</p>
          <ion-button expand="block" size="large" (click)="closes()">返&#160;&#160;回</ion-button>
        </div>
      }
    </ion-content>
  `,
  styles: `
    .submit {
      margin-top: 24px;
    }
    .success {
      padding-top: 48px;
      text-align: center;
    }
    .success ion-icon {
      color: var(--ion-color-success);
      font-size: 72px;
    }
  `,
})
export default class SetNewPasswordPage {
  /**
   * This and codes come from the page that opens this one and have no default; gotoretrieve sends
   * them unchanged.
   */
  phonenumber!: string;
  codes!: string;

  readonly rule = STRONG_PASSWORD_RULE;
  /** The new password, and its repetition. */
  onecode = '';
  twocode = '';
  /** The password is strong enough. */
  numberdisableds = true;
  /** The two agree. */
  repeats = true;
  /** The button is off. */
  ifsuccess = true;
  /** The form is shown, not yet that it has worked. */
  ps = true;

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  get tips(): boolean {
    return !this.ps;
  }

  onpassword(): void {
    this.numberdisableds = isStrongPassword(this.onecode);
    // Off first: a weak password ends here, and a button left on by an earlier good pair would let
    // it through.
    this.ifsuccess = true;
    // The repetition is compared again because a change to the first field can make or break the
    // match.
    if (this.numberdisableds) this.twopassword();
  }

  twopassword(): void {
    const isGood = this.onecode === this.twocode && isStrongPassword(this.twocode);
    // An empty repetition raises no mismatch message, since the user may not have reached it yet.
    // With "Abc" above and "Ab" here, isGood is false, so the message shows and the button is off.
    this.repeats = isGood || !this.twocode;
    this.ifsuccess = !isGood;
  }

  gotoretrieve(): void {
    if (this.onecode.length < 8 && this.twocode.length < 8) return toast('密码长度少于8位,请重新输入');
    // The server takes a code only once, so a doubled tap must not send it again.
    this.ifsuccess = true;
    // finalize works the button out anew from both fields instead of simply switching it on,
    // because they can change while the request runs. After a refusal or an error an unchanged
    // good pair can be sent again.
    this.api.security
      .checkVerificationCode(this.phonenumber, this.codes, this.twocode, { token: false, appends: true })
      .pipe(finalize(() => this.twopassword()))
      .subscribe({
        // Code 0 is a refusal and keeps the form; another code counts as success.
        next: (answer) => {
          if (answer.code === 0) toast('请输入正确的验证码');
          else this.ps = false;
        },
        error: (error) => Velmor.events.emit('error:request', { error }),
      });
  }

  close(): void {
    // Goes back one page, which the header does while the form still shows; after success it uses
    // closes instead.
    this.nav.close();
  }

  /** Back to the login page, at the root of the stack. */
  closes(): void {
    this.nav.popTo(0);
  }
}
