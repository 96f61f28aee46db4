import { readdirSync, readFileSync } from 'node:fs';
import { defineConfig } from 'vitest/config';
import { componentsInTests } from './scripts/components-in-tests';

/**
 * A test that names the page or changes the app's context gets a browser's world of its own, which takes a second. So
 * does one that says `@vitest-environment jsdom`, since its need doesn't show. The others share a process.
 */
const OWN_WORLD =
  /@vitest-environment|TestBed|\b(document|window|localStorage|Velmor\w*|Tables)\b|FakeTimers|vi\.(spyOn|stubGlobal|mock)/;
const tests = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.test.ts'))
  .map((file) => `src/${file}`);
const withPage = tests.filter((file) => OWN_WORLD.test(readFileSync(file, 'utf8')));

export default defineConfig({
  cacheDir: '.angular/vite',
  plugins: [componentsInTests()],
  resolve: { alias: { '@app': new URL('src', import.meta.url).pathname } },
  define: { GALLERY: 'false' },
  test: {
    globals: true,
    // Their imports name no file endings, which Node can't follow.
    server: { deps: { inline: [/@ionic/, /ionicons/] } },
    // The limits end what hangs. A busy machine is slow.
    testTimeout: 300_000,
    hookTimeout: 300_000,
    expect: { poll: { timeout: 60_000 } },
    projects: [
      {
        extends: true,
        test: { name: 'pages', include: withPage, environment: 'jsdom', setupFiles: 'scripts/unit-setup.ts' },
      },
      {
        extends: true,
        test: { name: 'rules', include: tests, exclude: withPage, isolate: false, setupFiles: '@angular/compiler' },
      },
    ],
  },
});
