/*
 * Offers a button for each way of navigating, asking or requesting, and shows what came back. The
 * page opens itself again as the next page or window, with parameters that make the new copy close
 * or fail while it starts. Ways that give an answer pass their stream through hear, which writes
 * the result below the list; the way to the desktop and the sign-out bypass it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { PageHeader } from '@app/widgets/page-header.component';

/** Every way from one page to the next, for trying out what happens when a user is quicker than the app. */
@Component({
  selector: 'navigation-page',
  imports: [IonContent, PageHeader],
  template: `
    <page-header [title]="name" />
    <ion-content>
      <div class="list">
        @for (way of ways; track way.name) {
          <button class="row arrow" (click)="way.go()">{{ way.name }}</button>
        }
      </div>
      <p class="form-hint">回答：{{ answer }}</p>
    </ion-content>
  `,
})
export default class NavigationPage implements OnInit {
  name = '第一页';
  /**
   * Both flags come from the parameters of push or modal and are read once, in ngOnInit.
   */
  closesItself = false;
  fails = false;
  answer = '';

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);

  /**
   * The functions read name at the click, after the parameters are set. From 第一页 the next page is
   * called 第一页的下一页, and one further 第一页的下一页的下一页.
   */
  readonly ways = [
    { name: '下一页', go: () => this.hear(this.nav.push(NavigationPage, { name: `${this.name}的下一页` })) },
    { name: '新窗口', go: () => this.hear(this.nav.modal(NavigationPage, { name: '窗口' })) },
    { name: '自己关闭的页', go: () => this.hear(this.nav.push(NavigationPage, { name: '急', closesItself: true })) },
    { name: '自己关闭的窗口', go: () => this.hear(this.nav.modal(NavigationPage, { name: '急', closesItself: true })) },
    { name: '出错的页', go: () => this.hear(this.nav.push(NavigationPage, { name: '错', fails: true })) },
    { name: '出错的窗口', go: () => this.hear(this.nav.modal(NavigationPage, { name: '错', fails: true })) },
    { name: '提问', go: () => this.hear(this.dialogs.confirm('继续吗？')) },
    { name: '请求', go: () => this.hear(this.api.push.getMessages().pipe(this.dialogs.loading())) },
    { name: '回到桌面', go: () => this.nav.openDesktop(4) },
    { name: '退出登录', go: () => this.auth.signOut() },
  ];

  /**
   * Closes or fails during initialisation, which is as early as a page can answer its opener from
   * this hook. With both flags set, close is called before the error is thrown.
   */
  ngOnInit(): void {
    if (this.closesItself) this.nav.close('完成');
    if (this.fails) throw new Error('不能打开');
  }

  /**
   * Clears the old answer first, so a stream that ends without a value leaves the line empty. A
   * string is shown as it is; every other value, even false or undefined, reads 是.
   */
  private hear(answer: Observable<unknown>): void {
    this.answer = '';
    answer.subscribe((value) => (this.answer = typeof value === 'string' ? value : '是'));
  }
}
