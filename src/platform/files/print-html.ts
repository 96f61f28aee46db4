import { Capacitor } from '@capacitor/core';
import { Printer } from '@capgo/capacitor-printer';

/** Opens the phone's or the browser's print dialog, and resolves when the user has left it. */
export function printHtml(html: string, name: string): Promise<void> {
  return Capacitor.isNativePlatform() ? Printer.printHtml({ html, name }) : printInFrame(html, name);
}

/** The plug-in's own way in a browser prints a long document before all of it is there. */
async function printInFrame(html: string, name: string): Promise<void> {
  const frame = document.createElement('iframe');
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0';
  frame.srcdoc = html;
  const loaded = new Promise((resolve) => (frame.onload = resolve));
  document.body.append(frame);
  await loaded;
  const page = frame.contentWindow!;
  page.document.title = name;
  const left = new Promise((resolve) => page.addEventListener('afterprint', resolve, { once: true }));
  page.focus();
  page.print();
  await left;
  frame.remove();
}
