import { App } from '@capacitor/app';
import { Camera, CameraErrorCode, CameraResultType, CameraSource, type MediaResult } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { CANCELLED, chooseFiles } from '../files/choose-files';
import { fetchFile } from '../files/fetch-file';

const REFUSALS: Record<string, string> = {
  [CameraErrorCode.CameraPermissionDenied]: '没有相机权限，请在手机设置中允许',
  [CameraErrorCode.GalleryPermissionDenied]: '没有相册权限，请在手机设置中允许',
  [CameraErrorCode.NoCameraAvailable]: '手机没有可用的相机',
};
const CANCELLATIONS: string[] = [CameraErrorCode.TakePhotoCancelled, CameraErrorCode.ChooseMediaCancelled];
/** The older call on Android knows no codes. */
const CODES: Record<string, string> = {
  'User cancelled photos app': CameraErrorCode.TakePhotoCancelled,
  'User denied access to camera': CameraErrorCode.CameraPermissionDenied,
  "Device doesn't have a camera available": CameraErrorCode.NoCameraAvailable,
};

/** Takes photos and fetches them from the phone's album. A browser offers its file dialog for both. */
export class DeviceCamera {
  /** False in a browser when no tap came just before: it would not open a camera. */
  get isReady(): boolean {
    return Capacitor.isNativePlatform() || !!navigator.userActivation?.isActive;
  }

  async take(isKeptInAlbum = false): Promise<Blob> {
    if (!Capacitor.isNativePlatform()) return (await chooseFiles({ accept: 'image/*', useCamera: true }))[0];
    const options = { saveToGallery: isKeptInAlbum };
    if (Capacitor.getPlatform() !== 'android') return read(await Camera.takePhoto(options).catch(fail));
    // Of the plug-in's two calls only the older one gives the photo back after Android has ended the app.
    const older = { ...options, source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 100 };
    return read(await Camera.getPhoto(older).catch(fail));
  }

  /** Tells of the photo behind whose camera Android had ended the app; of none where the user gave it up. */
  onRestored(tell: (photo?: Promise<Blob>) => void): void {
    if (!Capacitor.isNativePlatform()) return;
    void App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
      if (pluginId === 'Camera') tell(success ? read(data) : undefined);
    });
  }

  /** Older phones and browsers let the user choose more than `max`. */
  async choose(max: number): Promise<Blob[]> {
    if (!Capacitor.isNativePlatform()) return chooseFiles({ accept: 'image/*', multiple: max > 1 });
    const choice = { allowMultipleSelection: max > 1, limit: max };
    const { results } = await Camera.chooseFromGallery(choice).catch(fail);
    return Promise.all(results.map(read));
  }
}

function read({ webPath, uri }: Pick<MediaResult, 'webPath' | 'uri'>): Promise<Blob> {
  return fetchFile(webPath ?? uri!);
}

function fail(error: { code?: string; message?: string }): never {
  const code = error.code ?? CODES[error.message ?? ''] ?? '';
  if (CANCELLATIONS.includes(code)) throw CANCELLED;
  throw REFUSALS[code] ? new Error(REFUSALS[code]) : error;
}
