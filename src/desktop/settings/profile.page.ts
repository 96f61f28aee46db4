/*
 * Shows the signed-in user's details as read-only lines and lets him replace his picture. The
 * lines are computed once when the page is created, while the picture comes from a signal in the
 * shared UserPhotoService, so a new one appears as soon as it is stored.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { DeviceCamera } from '@app/platform/camera/device-camera';
import { CANCELLED } from '@app/platform/files/choose-files';
import { PageHeader } from '@app/widgets/page-header.component';
import { UserPhotoService } from './user-photo.service';

@Component({
  selector: 'profile-page',
  imports: [IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="个人信息" />
    <ion-content>
      <div class="list">
        <button type="button" class="field arrow" (click)="selectPhoto()">
          <span>头像</span>
          <span class="photo">
            @if (photo.url(); as url) {
              <img alt="" [src]="url" />
            } @else {
              <ion-icon name="contact" />
            }
          </span>
        </button>
        @for (entry of entries; track entry.label) {
          <div class="field">
            <span>{{ entry.label }}</span>
            <span>{{ entry.text }}</span>
          </div>
        }
      </div>
    </ion-content>
  `,
  styleUrl: './user-photo.css',
})
export default class ProfilePage {
  readonly photo = inject(UserPhotoService);

  private readonly dialogs = inject(Dialogs);
  /**
   * Must stand before `entries`, whose initialiser reads it. It may be empty, hence the `?.`
   * there.
   */
  private readonly user = inject(AuthService).current();
  private readonly camera = new DeviceCamera();

  readonly entries = [
    { label: '姓名', text: this.user?.name },
    { label: '性别', text: this.user?.gender === 2 ? '女' : '男' },
    { label: '用户名', text: this.user?.userName },
    { label: '手机号码', text: this.user?.mobile },
    { label: '所属单位', text: this.user?.enterprise.name },
  ];

  /**
   * Not awaited: the template shows the contact icon while the address is empty.
   */
  constructor() {
    void this.photo.load();
  }

  /**
   * The choices carry functions instead of pictures, so the camera or the album opens only after
   * the user has picked one. choose(1) gives a list, of which the first picture is taken.
   */
  selectPhoto(): void {
    this.dialogs
      .choose([
        { text: '拍照', value: () => this.camera.take() },
        { text: '从手机相册中选择', value: async () => (await this.camera.choose(1))[0] },
      ])
      .subscribe(async (open) => {
        // Covers taking the picture as well as shrinking and storing it, so a failure in either
        // leads to the same message.
        try {
          await this.photo.set(await open());
        } catch (error) {
          // Backing out of the camera or album is no failure, so it ends without a message.
          if (error === CANCELLED) return;
          Velmor.error()(error);
          this.dialogs.toast('照片无法使用，请换一张');
        }
      });
  }
}
