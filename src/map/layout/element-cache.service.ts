import { Injectable } from '@angular/core';

/** Elements that pages declare for a map to take: toolbars, popups, markers. */
@Injectable({ providedIn: 'root' })
export class ElementCacheService {
  private static readonly cache = new Map<string, unknown>();

  setEl(key: string, element: unknown): void {
    ElementCacheService.cache.set(key, element);
  }

  removeEL(key: string): void {
    ElementCacheService.cache.delete(key);
  }

  getEl(key: string): any {
    return ElementCacheService.cache.get(key);
  }
}
