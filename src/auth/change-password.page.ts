/*
 * Lets a user replace his password by giving the old one and the new one twice. On opening, the
 * page reads the current profile and asks the server for the enterprise's parameters, which
 * together with the local configuration decide whether the new password has to be strong. doReset
 * runs the local checks first, then the request, and after success closes the page and signs the
 * user out.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonInputPasswordToggle } from '@ionic/angular/ion-input-password-toggle';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { finalize } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { STRONG_PASSWORD_RULE, isStrongPassword } from '@app/core/user/password-rules';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';

@Component({
  selector: 'change-password',
  imports: [
    ReactiveFormsModule,
    IonContent,
    IonIcon,
    IonInput,
    IonInputPasswordToggle,
    IonButton,
    IonSpinner,
    PageHeader,
  ],
  templateUrl: './change-password.page.html',
})
export default class ChangePasswordPage implements OnInit {
  /** The user name, for who has no profile yet. */
  u = '';
  showClose = false;

  readonly resetPassword = new FormGroup({
    oldPassword: requiredText(),
    password: requiredText(),
    confirm_password: requiredText(),
  });
  readonly passwordTip: string | undefined = Velmor.config.get('password:tip');
  /**
   * When it is missing, doReset sends u as the account instead, which the login page passes along
   * for an initial password.
   */
  profile?: { userName: string };
  lineUserPassword = false;
  isBusy = false;

  private readonly nav = inject(Navigator);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.profile = this.auth.current();
    // Until this answers, and also if it fails, lineUserPassword stays false and the configuration
    // alone decides.
    this.auth.api.security.parametersGet(Velmor.enterpriseId).subscribe({
      next: (parameters) =>
        (this.lineUserPassword = !!parameters?.some(
          ({ parameterName, parameterValue }) => parameterName === 'usePassword' && parameterValue === 'true',
        )),
      error: Velmor.error(),
    });
  }

  get isStrict(): boolean {
    return this.lineUserPassword || !!Velmor.config.get('usePassword');
  }

  get usePasswordText(): string {
    return this.isStrict
      ? `基于信息化安全要求请修改初始密码！${STRONG_PASSWORD_RULE}`
      : '密码由6～20位数字、字母或符号组成';
  }

  doReset(): void {
    if (this.resetPassword.invalid || this.isBusy) return;
    const { oldPassword, password, confirm_password } = this.resetPassword.getRawValue();
    const objection = this.objectionTo(oldPassword, password, confirm_password);
    if (objection) return this.dialogs.toast(objection);

    // finalize clears this after success and failure alike; clearing it in next alone would leave
    // the form locked after an error.
    this.isBusy = true;
    this.auth
      .resetPassword({
        emailAddressOrMobileNo: this.profile?.userName ?? this.u,
        oldPassword,
        newPassword: password,
      })
      .pipe(finalize(() => (this.isBusy = false)))
      .subscribe({
        // An answer can arrive and still mean failure: a falsy one keeps the page open and the
        // user signed in.
        next: (answer) => {
          if (!answer) return this.dialogs.toast('密码修改失败，请重试');
          this.close();
          this.auth.signOut();
        },
        error: (failure) =>
          toast(
            isUnanswered(failure)
              ? '没有收到服务器的答复，密码可能已修改，请重试或用新密码登录'
              : (failure.message ?? failure.msg ?? '密码修改失败，请重试'),
          ),
      });
  }

  close(): void {
    this.nav.close();
  }

  /**
   * Returns the first objection, or undefined when there is none. Once the two entries are known
   * to agree, testing the strength of the confirmation tests the new password as well. For
   * example, "abc12" has 5 characters and stops at the length, whatever the other fields hold.
   */
  private objectionTo(oldPassword: string, password: string, confirmation: string): string | undefined {
    if (password.length < 6) return '密码长度不少于6位字符';
    if (password !== confirmation) return '两次输入密码不一致';
    if (password === oldPassword) return '新密码与原密码不能相同';
    if (this.isStrict && !isStrongPassword(confirmation)) return STRONG_PASSWORD_RULE;
    return undefined;
  }
}

/**
 * nonNullable makes a reset return to the empty text instead of null, so getRawValue() yields
 * plain strings.
 */
function requiredText(): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators: Validators.required });
}
