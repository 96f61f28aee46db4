import type { ErrorHandler } from '@angular/core';
import { Velmor } from './velmor';

/** Writes every unhandled error to the console; the app goes on. */
export class AppErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error(error);
    const text = this.json(error);
    if (text) console.log(text);
  }

  /** An error's message and stack are not enumerable, so plain JSON would leave them out. */
  json(value: unknown): string | undefined {
    try {
      const names = Object.getOwnPropertyNames(value);
      return Velmor.stringify(Object.fromEntries(names.map((name) => [name, (value as any)[name]])));
    } catch {
      return undefined;
    }
  }
}
