/*
 * Asks for a mobile number and the code sent to it by text message, the first step in recovering a
 * password. openobtain calls itself once a second and drives both the sending and the button's
 * caption, with times as its clock. gotoretrieve has the server check the code and then hands
 * number and code to the page that sets the new password.
 */
import { Component, inject, type OnDestroy } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { isMobileNumber } from '@app/core/user/password-rules';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';

const SEND = '获取验证码';

@Component({
  selector: 'retrieve-password',
  imports: [FormsModule, IonContent, IonInput, IonButton, PageHeader],
  template: `
    <page-header title="找回密码" />
    <ion-content class="ion-padding">
      <ion-input
        [(ngModel)]="accountnumber"
        (ngModelChange)="onphone()"
        type="tel"
        maxlength="11"
        label="手机号码"
        labelPlacement="stacked"
        fill="outline"
      />
      @if (!disableds) {
        <p class="form-error">请填写正确的手机号码</p>
      }
      <div class="sms-code">
        <ion-input
          [(ngModel)]="code"
          type="tel"
          label="短信验证码"
          labelPlacement="stacked"
          fill="outline"
          autocomplete="one-time-code"
        />
        <ion-button fill="outline" [disabled]="disabledtime" (click)="openobtain()">{{ timesname }}</ion-button>
      </div>
      <ion-button expand="block" size="large" [disabled]="!canGoOn" (click)="gotoretrieve()">下一步</ion-button>
    </ion-content>
  `,
  styles: `
    .sms-code {
      display: flex;
      align-items: center;
      gap: 12px;
      margin: 16px 0 24px;
    }
    .sms-code ion-button {
      flex: none;
      min-width: 132px;
      min-height: 48px;
    }
  `,
})
export default class RetrievePasswordPage implements OnDestroy {
  accountnumber = '';
  code = '';
  /** The number is a mobile number. */
  disableds = true;
  /** Seconds until a code can be sent again, the caption that counts them, and whether they run. */
  times = 60;
  timesname = SEND;
  disabledtime = false;

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private timer?: ReturnType<typeof setTimeout>;

  ngOnDestroy(): void {
    // Leaving within the first two seconds also cancels the sending, since the code goes out from
    // a later tick.
    clearTimeout(this.timer);
  }

  get canGoOn(): boolean {
    // A code of any length will do here; the server judges it in gotoretrieve.
    return isMobileNumber(this.accountnumber) && !!this.code;
  }

  onphone(): void {
    this.disableds = isMobileNumber(this.accountnumber);
  }

  /** One tick of the countdown; the code is asked for on the third, so that a slip of the thumb can still be mended. */
  openobtain(): void {
    if (!this.accountnumber) {
      // Whoever corrects his number waits for a code of its own.
      this.reset();
      return toast('请填写手机号码');
    }
    // The tap shows 60 and leaves 59, the next tick shows 59 and leaves 58, and the third sends
    // the code, about two seconds after the tap. That tick keeps the caption at 59, so the one
    // after it shows 57.
    if (this.times === 58) {
      this.sendCode();
      this.times--;
    } else if (this.times === 0) {
      // Returning before setTimeout ends the chain, and the button can be tapped again.
      return this.reset();
    } else {
      // The button goes off with the first tick, so a second tap can't start another chain on the
      // same counter.
      this.disabledtime = true;
      this.timesname = `重新发送${this.times--}`;
    }
    this.timer = setTimeout(() => this.openobtain(), 1000);
  }

  gotoretrieve(): void {
    const { accountnumber: phonenumber, code: codes } = this;
    // The null stands where the next page passes the new password, so this call only tests the
    // code.
    this.api.security.checkVerificationCode(phonenumber, codes, null, { token: false }).subscribe({
      next: (answer) => {
        if (answer.code === 0) toast('请输入正确的验证码');
        else this.nav.push(() => import('./set-new-password.page'), { phonenumber, codes });
      },
      error: (error) => Velmor.events.emit('error:request', { error }),
    });
  }

  close(): void {
    this.nav.close();
  }

  private reset(): void {
    this.timesname = SEND;
    this.times = 60;
    this.disabledtime = false;
  }

  private sendCode(): void {
    this.api.security.sendMobileVerificationCode(this.accountnumber, { token: false, appends: true }).subscribe({
      // A refusal shows the server's message but doesn't stop the countdown, so the button stays
      // off until that ends.
      next: (answer) => {
        if (answer.code === 0) toast(answer.message);
      },
      error: (error) => Velmor.events.emit('error:request', { error }),
    });
  }
}
