import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Share } from '@capacitor/share';
import { toDataUrl } from './data-url';

/** Hands a file to another app of the phone. A browser that cannot do so saves it. */
export async function shareFile(content: Blob, name: string, text: string): Promise<void> {
  const fileName = name.replace(/[\\/:*?"<>|]/g, '-');
  try {
    if (Capacitor.isNativePlatform()) await shareFromShell(content, fileName, text);
    else await shareFromBrowser(new File([content], fileName, { type: content.type }), text);
  } catch (error) {
    const { name, message } = error as Error;
    if (!/abort|cancel/i.test(name + message)) throw error;
  }
}

/** Each time from a folder of its own: the other app may still be reading what was shared before. */
async function shareFromShell(content: Blob, name: string, text: string): Promise<void> {
  const [, data] = (await toDataUrl(content)).split(',');
  const path = `share/${Date.now()}/${name}`;
  const { uri } = await Filesystem.writeFile({ path, directory: Directory.Cache, data, recursive: true });
  await Share.share({ title: text, text, files: [uri] });
}

async function shareFromBrowser(file: File, text: string): Promise<void> {
  const request = { title: text, text, files: [file] };
  // It needs a recent tap, which a long download outlasts.
  if (navigator.userActivation?.isActive && navigator.canShare?.(request)) return navigator.share(request);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
