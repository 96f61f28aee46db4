import { defineConfig } from 'vitest/config';

// Generous, since the checks run side by side.
export default defineConfig({ test: { testTimeout: 30_000 } });
