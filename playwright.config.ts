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
  // The limits end what hangs. A busy machine is slow.
  timeout: 600_000,
  expect: { timeout: 60_000 },
  reporter: process.env.CI ? 'dot' : 'list',
  use: {
    actionTimeout: 60_000,
    navigationTimeout: 60_000,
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
