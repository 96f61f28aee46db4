import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AuthService } from '@app/core/auth-service';
import { LocalFileStore } from '@app/core/local/local-file-store';
import { LocalStoreSettings } from '@app/core/local/local-store-settings';
import { toDataUrl } from '@app/platform/data-url';
import { redrawPicture } from '@app/platform/redraw-picture';

/** The picture that the user gave himself. It lives on this phone: the server keeps none. */
@Injectable({ providedIn: 'root' })
export class UserPhotoService {
  /** Its address, or nothing. */
  readonly url = signal('');

  private readonly auth = inject(AuthService);
  private readonly photos = new LocalFileStore<{ id: string; url: string }>(new LocalStoreSettings('user_photos'));

  async load(): Promise<void> {
    const photo = await firstValueFrom(this.photos.get(this.userId));
    this.url.set(photo?.url ?? '');
  }

  async set(picture: Blob): Promise<void> {
    const url = await toDataUrl(await redrawPicture(picture, { maxHeight: 320 }));
    await firstValueFrom(this.photos.addOrUpdate({ id: this.userId, url }));
    this.url.set(url);
  }

  private get userId(): string {
    return String(this.auth.current()?.id);
  }
}
