import { Directive, ElementRef, inject } from '@angular/core';
import { Captcha } from './captcha';

/** On an image without a picture of its own: the failed load draws the first code. */
@Directive({ selector: 'img[captcha]', host: { '(error)': 'error()' } })
export class CaptchaDirective {
  /** What draws the code, once there is one. */
  ins?: Captcha;
  private readonly image = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  error(): void {
    this.ins ??= new Captcha(this.image);
  }

  vcode(text: string): boolean {
    return !!this.ins?.validate(text);
  }
}
