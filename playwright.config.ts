import { defineConfig } from '@playwright/test';
import { findChromium, findHeadlessShell } from './scripts/find-chromium';

const browser = (executablePath?: string) => ({
  // A camera and a microphone that need no permission.
  launchOptions: { executablePath, args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] },
});

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.e2e.ts',
  outputDir: 'test-results/failures',
  fullyParallel: true,
  workers: '100%',
  forbidOnly: !!process.env.CI,
  // `npm test` names every test that needed another try.
  retries: process.env.CI ? 2 : 0,
  // Generous, since the checks run side by side.
  expect: { timeout: 15_000 },
  reporter: process.env.CI ? 'dot' : 'list',
  use: {
    actionTimeout: 15_000,
    navigationTimeout: 15_000,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    permissions: ['geolocation'],
    geolocation: { longitude: 114.1067, latitude: 22.6339 },
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
  },
  projects: [
    { grepInvert: /@printing/, use: browser(findHeadlessShell() ?? findChromium()) },
    { name: 'printing', grep: /@printing/, use: browser(findChromium()) },
  ],
});
