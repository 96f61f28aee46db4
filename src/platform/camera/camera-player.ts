import { Capacitor, registerPlugin } from '@capacitor/core';
import { Observable } from 'rxjs';

/** A monitoring camera with all that the player needs to reach it. */
export interface PlayerCamera {
  name: string;
  id: string;
  provider: number | string;
  /** It can be turned and zoomed. */
  control: boolean;
  monitorApi?: string;
  headers: Record<string, unknown>;
  body: string;
}

export interface PlayerOptions {
  api: string;
  /** The camera that is shown first. */
  initIndex: number;
  list: PlayerCamera[];
}

interface CameraPlayer {
  /** Calls back with the address of each picture that the user takes. */
  play(
    options: PlayerOptions,
    callback: (answer: { picture: string } | null, error?: unknown) => void,
  ): Promise<string>;
}

const plugin = registerPlugin<CameraPlayer>('VelmorHkPlayer');

/** Nothing in a browser, and in a shell that was built without the player. */
export const hasCameraPlayer = () => Capacitor.isPluginAvailable('VelmorHkPlayer');

/** Opens the player over the app, and yields the address of each picture that the user takes there. */
export function playCameras(options: PlayerOptions): Observable<string> {
  return new Observable((subscriber) => {
    const answer = (result: { picture: string } | null, error?: unknown) =>
      result ? subscriber.next(result.picture) : subscriber.error(error);
    plugin.play(options, answer).catch((error) => subscriber.error(error));
  });
}
