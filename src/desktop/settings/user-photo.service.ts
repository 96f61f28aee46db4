/*
 * Keeps one picture per user id in a local store and the one on display in a signal that pages
 * share. Nothing is loaded by itself: a page calls load() before it relies on the address.
 */
import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LocalFileStore } from '@app/core/local/storage/local-file-store';
import { LocalStoreSettings } from '@app/core/local/storage/local-store-settings';
import { AuthService } from '@app/core/user/auth-service';
import { redrawPicture } from '@app/platform/camera/redraw-picture';
import { toDataUrl } from '@app/platform/files/data-url';

/** The picture that the user gave himself. It lives on this phone: the server keeps none. */
@Injectable({ providedIn: 'root' })
export class UserPhotoService {
  /** Its address, or nothing. */
  readonly url = signal('');

  private readonly auth = inject(AuthService);
  private readonly photos = new LocalFileStore<{ id: string; url: string }>(new LocalStoreSettings('user_photos'));

  async load(): Promise<void> {
    const photo = await firstValueFrom(this.photos.get(this.userId));
    // The service outlives a sign-in, so an empty result must also clear the picture of the
    // previous user.
    this.url.set(photo?.url ?? '');
  }

  async set(picture: Blob): Promise<void> {
    const url = await toDataUrl(await redrawPicture(picture, { maxHeight: 320 }));
    // Stored before it is shown: if storing fails, the old picture stays.
    await firstValueFrom(this.photos.addOrUpdate({ id: this.userId, url }));
    this.url.set(url);
  }

  private get userId(): string {
    return String(this.auth.current()?.id);
  }
}
