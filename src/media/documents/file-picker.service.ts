import { Injectable, inject } from '@angular/core';
import { defer, firstValueFrom, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { CANCELLED, chooseFiles } from '@app/platform/files/choose-files';
import { PhotoService } from '../capture/photo.service';

/** Takes a document of the phone into the app's files. */
@Injectable({ providedIn: 'root' })
export class FilePickerService {
  private readonly photos = inject(PhotoService);
  private readonly dialogs = inject(Dialogs);

  /**
   * Yields a record without a group. Fails with "cancel" when the user gives it up, or chooses a file of another kind,
   * which he is told. The extensions are in lower case; without any, every file will do.
   */
  pickFile(extensions: readonly string[] = []): Observable<FileRecord> {
    return defer(async () => {
      const [file] = await chooseFiles({ accept: extensions.map((extension) => `.${extension}`).join() });
      const extension = file.name.split('.').pop()!.toLowerCase();
      if (extensions.length && !extensions.includes(extension)) {
        this.dialogs.toast(`请上传${extensions.join()}格式文件`);
        throw CANCELLED;
      }
      const id = Velmor.uuid();
      return {
        id,
        uniqueId: id,
        group: '',
        name: file.name,
        formField: 'file',
        url: await firstValueFrom(this.photos.file.writeFile(id, file, {}, extension)),
        creationTime: new Date(),
        creatorUserId: Velmor.user?.id,
      };
    });
  }
}
