import { Injectable, NgZone, inject } from '@angular/core';
import { EMPTY, Observable, defer, map } from 'rxjs';
import { liveUpdatePlugin, type UpdateProgress } from '@app/platform/live-update-plugin';

/** Newer web content for the installed app. Where the shell has no live updates, every stream just completes. */
@Injectable({ providedIn: 'root' })
export class LiveUpdateService {
  private readonly zone = inject(NgZone);

  /** The version that the update server offers, if any. */
  check(): Observable<string | undefined> {
    return defer(() => liveUpdatePlugin()?.check() ?? EMPTY).pipe(map(({ version }) => version));
  }

  update(): Observable<UpdateProgress> {
    return new Observable((subscriber) => {
      const plugin = liveUpdatePlugin();
      if (!plugin) return subscriber.complete();
      const listening = plugin.addListener('progress', (progress) => this.zone.run(() => subscriber.next(progress)));
      plugin.update().then(
        () => subscriber.complete(),
        (error) => subscriber.error(error),
      );
      return () => void listening.then((listener) => listener.remove());
    });
  }

  redirect(): Observable<void> {
    return defer(() => liveUpdatePlugin()?.redirect() ?? EMPTY);
  }
}
