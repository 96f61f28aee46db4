import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { Capacitor, registerPlugin } from '@capacitor/core';

const NAME = 'CapacitorBarcodeScanner';
const CANCELLED = 'OS-PLUG-BARC-0006';
const NO_PERMISSION = 'OS-PLUG-BARC-0007';

/** Any kind of code, by the back camera, however the phone is held. */
const OPTIONS = {
  hint: 17,
  cameraDirection: 1,
  scanOrientation: 3,
  scanInstructions: '请将二维码或条形码放入框内',
  scanButton: false,
  scanText: ' ',
};

/** By its name alone: the package's own script brings a scanner for browsers, larger than the app's first screen. */
const plugin = registerPlugin<CapacitorBarcodeScannerPlugin>(NAME);

/** None in a browser, and in a shell that was built without it. */
export const hasCodeScanner = () => Capacitor.isPluginAvailable(NAME);

/** The text of a QR code or bar code; nothing when the user gives up. */
export async function scanCode(): Promise<string | undefined> {
  try {
    return (await plugin.scanBarcode(OPTIONS)).ScanResult;
  } catch (error) {
    const { code } = error as { code?: string };
    if (code === CANCELLED) return undefined;
    throw code === NO_PERMISSION ? new Error('没有相机权限，请在手机设置中允许') : error;
  }
}
