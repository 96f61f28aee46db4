/*
 * Runs the server's tests, giving each test and hook up to ten minutes.
 */
import { defineConfig } from 'vitest/config';

export default defineConfig({
  cacheDir: '../node_modules/.vite',
  resolve: { alias: { '@app': new URL('../src', import.meta.url).pathname } },
  test: { root: import.meta.dirname, include: ['**/*.test.ts'], testTimeout: 600_000, hookTimeout: 600_000 },
});
