import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { sep } from 'node:path';
import { buildSync } from 'esbuild';
import { OLDEST } from './build-older';

const NOT_KEPT = /^(\.|settings\.json$|service-worker|prerendered-routes\.json$|3rdpartylicenses\.txt$)|\.(br|gz|map)$/;

/**
 * Writes the service workers for the build in a folder: that of `older/`'s phones keeps its files in place of the others.
 * A file that differs from its digest fails the worker's installation.
 */
export function buildWorkers(folder: string): void {
  writeWorker(folder, 'service-worker', /^older\//);
  writeWorker(folder, 'service-worker-older', /^(main|polyfills|chunk|styles)-/);
}

function writeWorker(folder: string, name: string, others: RegExp): void {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((path) => path.replaceAll(sep, '/'))
    .filter((path) => !NOT_KEPT.test(path) && !others.test(path) && statSync(`${folder}/${path}`).isFile())
    .sort()
    .map((url) => {
      const digest = createHash('sha256')
        .update(readFileSync(`${folder}/${url}`))
        .digest();
      return { url, revision: digest.toString('hex', 0, 8), integrity: `sha256-${digest.toString('base64')}` };
    });
  buildSync({
    entryPoints: ['worker/service-worker.ts'],
    outfile: `${folder}/${name}.js`,
    bundle: true,
    minify: true,
    target: `chrome${OLDEST}`,
    define: { BUILD_FILES: JSON.stringify(files), 'process.env.NODE_ENV': '"production"' },
  });
}
