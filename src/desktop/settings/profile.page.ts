import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AuthService } from '@app/core/auth-service';
import { PageHeader } from '@app/widgets/page-header.component';

@Component({
  selector: 'profile-page',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="个人信息" />
    <ion-content>
      <div class="list">
        @for (entry of entries; track entry.label) {
          <div class="field">
            <span>{{ entry.label }}</span>
            <span>{{ entry.text }}</span>
          </div>
        }
      </div>
    </ion-content>
  `,
})
export default class ProfilePage {
  private readonly user = inject(AuthService).current();

  readonly entries = [
    { label: '姓名', text: this.user?.name },
    { label: '性别', text: this.user?.gender === 2 ? '女' : '男' },
    { label: '用户名', text: this.user?.userName },
    { label: '手机号码', text: this.user?.mobile },
    { label: '所属单位', text: this.user?.enterprise.name },
  ];
}
