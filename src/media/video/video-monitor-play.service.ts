import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PageModals } from '@app/core/navigator';
import { hasCameraPlayer, playCameras, type PlayerCamera } from '@app/platform/camera/camera-player';
import { settings } from '@app/settings';

/** Plays monitoring cameras. */
@Injectable({ providedIn: 'root' })
export class VideoMonitorPlayService {
  private readonly modals = inject(PageModals);

  /** Yields the address of each picture that the user takes of a camera. */
  play(initIndex: number, list: PlayerCamera[]): Observable<string> {
    if (!hasCameraPlayer()) return this.modals.open(() => import('./sample-player.page'), { index: initIndex, list });
    return playCameras({ api: `${settings.cameras.iotServer}/api/v2/enterprise/tuvk/iot`, initIndex, list });
  }
}
