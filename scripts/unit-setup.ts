import '@angular/compiler';
import 'zone.js';
import { provideZoneChangeDetection, NgModule } from '@angular/core';
import { getTestBed } from '@angular/core/testing';
import { BrowserTestingModule, platformBrowserTesting } from '@angular/platform-browser/testing';
import { afterEach } from 'vitest';

const Zoned = NgModule({ providers: [provideZoneChangeDetection()] })(class {});

const bed = getTestBed();
bed.initTestEnvironment([BrowserTestingModule, Zoned], platformBrowserTesting(), {
  errorOnUnknownElements: true,
  errorOnUnknownProperties: true,
});
afterEach(() => void bed.resetTestingModule());
