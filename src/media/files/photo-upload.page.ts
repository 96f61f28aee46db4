/*
 * Lists the collected photos and, on a tap, sends them one after the other through a task queue.
 * The list itself holds the state of a run: a photo leaves it when its turn begins, and comes back
 * at the end if sending it fails. The first failure ends the run, and whatever the list then holds
 * is what the next tap sends.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { defer, last, map, switchMap } from 'rxjs';
import { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFileStore } from '@app/core/local/storage/local-file-store';
import { TaskQueue } from '@app/core/local/task-queue';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import type { AppFile } from '@app/platform/files/app-files';
import { fetchFile } from '@app/platform/files/fetch-file';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/** Sends the photos that were chosen from the album, and the recordings, into the user's own group on the server. */
@Component({
  selector: 'photo-upload',
  imports: [IonButton, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="照片分析器" />
    <ion-content>
      <ion-button class="ion-margin" expand="block" [disabled]="uploading || files.isEmpty" (click)="upload()">
        上传 {{ files.value.length }}
      </ion-button>
      <div class="list">
        @for (file of files.value; track file.name) {
          <div class="row">
            <span class="text">{{ file.name }}</span>
          </div>
        }
      </div>
      <load-state [of]="files" [empty]="uploading ? '' : '没有待上传的照片'" icon="qv-picture" />
    </ion-content>
  `,
})
export default class PhotoUploadPage implements OnInit {
  /**
   * Disables the button during a run, so that no second run starts over the same list.
   */
  uploading = false;

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);

  /** Those that are still to be sent. */
  readonly files = loader(
    async () => (await new LocalFileStore().listDir('file')).filter(({ name }) => isCollected(name)),
    [],
  );

  ngOnInit(): void {
    this.files.load();
  }

  upload(): void {
    this.uploading = true;
    const queue = new TaskQueue();
    // The tasks are made from the list as it stands now, so taking photos off it later does not
    // disturb the queue.
    queue.append(this.files.value.map((file) => ({ observe: this.send(file) })));
    let current: AppFile;
    const end = (message: string) => {
      this.uploading = false;
      toast(message);
    };
    queue.create().subscribe({
      // With a-1, b-2 and c-3 waiting, current becomes a-1 and the list keeps b-2 and c-3. The
      // error handler relies on current being the photo whose turn it is.
      next: () => ([current, ...this.files.value] = this.files.value),
      complete: () => end('上传完成'),
      error: (failure) => {
        Velmor.error()(failure);
        // The next run begins with the others, which it may keep from arriving.
        this.files.value.push(current);
        end('上传中断');
      },
    });
  }

  private send({ name, url }: AppFile) {
    const record = { group: `user-${this.auth.current()?.userName}-temp`, formField: 'file' } as FileRecord;
    // The content is fetched only when the photo's turn comes. An upload that completes without
    // any answer fails as well, since last() then raises an error.
    return defer(() => fetchFile(url)).pipe(
      switchMap((content) => this.api.upload.upload(record, new File([content], `${name}.jpg`))),
      last(),
      map(({ total }) => {
        // A request can get through and still be refused in its answer. Throwing turns that into
        // the error that ends the run.
        if (total !== 'serve') throw new Error(`上传失败: ${name}`);
      }),
    );
  }
}

/** The photos of the album and the recordings have one to three dashes in their names, and no other file has. */
function isCollected(name: string): boolean {
  // One dash gives two parts, so 0-sample passes, while a-b-c-d-e has five and does not.
  const parts = name.split('-').length;
  return parts >= 2 && parts <= 4;
}
