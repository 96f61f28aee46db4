import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { sep } from 'node:path';
import { buildSync } from 'esbuild';

const NOT_KEPT =
  /^(\.|settings\.json$|service-worker\.js$|prerendered-routes\.json$|3rdpartylicenses\.txt$)|\.(br|gz|map)$/;

/** Writes the service worker for the build in a folder. A file that differs from its digest fails the worker's installation. */
export function buildWorker(folder: string): void {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((path) => path.replaceAll(sep, '/'))
    .filter((path) => !NOT_KEPT.test(path) && statSync(`${folder}/${path}`).isFile())
    .sort()
    .map((url) => {
      const digest = createHash('sha256')
        .update(readFileSync(`${folder}/${url}`))
        .digest();
      return { url, revision: digest.toString('hex', 0, 8), integrity: `sha256-${digest.toString('base64')}` };
    });
  buildSync({
    entryPoints: ['worker/service-worker.ts'],
    outfile: `${folder}/service-worker.js`,
    bundle: true,
    minify: true,
    define: { BUILD_FILES: JSON.stringify(files), 'process.env.NODE_ENV': '"production"' },
  });
}
