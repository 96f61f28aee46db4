import { spawnSync } from 'node:child_process';

/** Runs the gallery's test on the entries that begin as the arguments do, in the build that lies in dist/. */
const { status } = spawnSync(process.execPath, ['node_modules/@playwright/test/cli.js', 'test', 'gallery.e2e'], {
  stdio: 'inherit',
  env: { ...process.env, GALLERY_ENTRIES: process.argv.slice(3).join(' ') },
});
process.exit(status ?? 1);
