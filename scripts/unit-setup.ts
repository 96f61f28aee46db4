import '@angular/compiler';
import 'zone.js';
import { provideZoneChangeDetection, NgModule } from '@angular/core';
import { getTestBed } from '@angular/core/testing';
import { BrowserTestingModule, platformBrowserTesting } from '@angular/platform-browser/testing';
import { afterAll, afterEach, vi } from 'vitest';

// jsdom lays nothing out, so nothing comes into sight.
class Observer {
  observe() {}
  disconnect() {}
}
Object.assign(globalThis, { IntersectionObserver: Observer, ResizeObserver: Observer });

const Zoned = NgModule({ providers: [provideZoneChangeDetection()] })(class {});

const bed = getTestBed();
bed.initTestEnvironment([BrowserTestingModule, Zoned], platformBrowserTesting(), {
  errorOnUnknownElements: true,
  errorOnUnknownProperties: true,
});
afterEach(() => void bed.resetTestingModule());

// A table may still be writing its file when the last test ends, and jsdom's reader throws once its window has gone.
afterAll(async () => {
  if (typeof FileReader === 'undefined') return;
  FileReader.prototype.readAsDataURL = () => undefined;
  vi.useRealTimers();
  for (let turn = 0; turn < 3; turn++) await new Promise((resolve) => setImmediate(resolve));
});
