import { Capacitor, registerPlugin } from '@capacitor/core';
import type { CapacitorNfcPlugin } from '@capgo/capacitor-nfc';
import { Observable } from 'rxjs';

const NAME = 'CapacitorNfc';

/** Also chips that hold no message: only their serial number counts. */
const OPTIONS = { iosSessionType: 'tag', alertMessage: '请将手机靠近芯片' } as const;

const plugin = registerPlugin<CapacitorNfcPlugin>(NAME);

export interface ChipRead {
  /** The chip's serial number, in lower-case hexadecimal digits. */
  string: string;
}

/** None in a browser, and in a shell that was built without it. */
export const hasChipReader = () => Capacitor.isPluginAvailable(NAME);

/** An iPhone reads only behind a sheet that covers the page; other phones can listen all the time. */
export const readsChipsUnasked = () => hasChipReader() && Capacitor.getPlatform() !== 'ios';

/** The chips that are held to the phone while somebody listens. Fails when NFC is missing or switched off. */
export function chipReads(): Observable<ChipRead> {
  return new Observable((subscriber) => {
    const listening = plugin.addListener('nfcEvent', ({ tag: { id } }) => {
      if (id?.length)
        subscriber.next({ string: id.map((byte) => (byte & 255).toString(16).padStart(2, '0')).join('') });
    });
    plugin.startScanning(OPTIONS).catch((failure) => subscriber.error(failure));
    return () => void Promise.allSettled([plugin.stopScanning(), listening.then((handle) => handle.remove())]);
  });
}
