import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { buildOlder } from './build-older';
import { buildWorkers } from './build-worker';

/** Builds the app into dist/, unless it lies there already. With --gallery the page gallery is part of it. */
const configuration = process.argv.includes('--gallery') ? 'production,gallery' : 'production';
const sources = [
  'src',
  'public',
  'worker',
  'scripts/build-older.ts',
  'scripts/older',
  'scripts/build-worker.ts',
  'angular.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
];
// Lies in the build's own folder, so that any other build removes it.
const stamp = 'dist/.built-from';

const hash = createHash('sha1').update(configuration);
for (const file of sources.flatMap(filesIn)) hash.update(file).update(readFileSync(file));
const fingerprint = hash.digest('hex');

if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== fingerprint) {
  const command = ['node_modules/@angular/cli/bin/ng.js', 'build', '--configuration', configuration];
  // Without it the first screen comes in some seventy small files, which compress badly.
  const env = { NG_BUILD_OPTIMIZE_CHUNKS: '1', ...process.env };
  const { status } = spawnSync(process.execPath, command, { stdio: 'inherit', env });
  if (status !== 0) process.exit(1);
  await buildOlder('dist');
  buildWorkers('dist');
  writeFileSync(stamp, fingerprint);
}

function filesIn(path: string): string[] {
  if (!existsSync(path)) return [];
  if (statSync(path).isFile()) return [path];
  return readdirSync(path)
    .sort()
    .flatMap((name) => filesIn(`${path}/${name}`));
}
