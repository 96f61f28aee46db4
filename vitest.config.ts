import { defineConfig } from 'vitest/config';
import { componentsInTests } from './scripts/components-in-tests';

export default defineConfig({
  cacheDir: '.angular/vite',
  plugins: [componentsInTests()],
  resolve: { alias: { '@app': new URL('src', import.meta.url).pathname } },
  define: { GALLERY: 'false' },
  test: {
    include: ['src/**/*.test.ts'],
    environment: 'jsdom',
    globals: true,
    setupFiles: 'scripts/unit-setup.ts',
    // Their imports name no file endings, which Node can't follow.
    server: { deps: { inline: [/@ionic/, /ionicons/] } },
    // Generous, since the checks run side by side.
    testTimeout: 30_000,
  },
});
