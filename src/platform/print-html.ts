import { Printer } from '@capgo/capacitor-printer';

/** Opens the phone's or the browser's print dialog, and resolves when the user has left it. */
export function printHtml(html: string, name: string): Promise<void> {
  return Printer.printHtml({ html, name });
}
