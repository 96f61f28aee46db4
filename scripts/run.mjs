// Runs a script of this folder by name. It is plain JavaScript, since it also installs what TypeScript needs.
import { spawnSync } from 'node:child_process';
import { existsSync, lstatSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';

process.chdir(resolve(import.meta.dirname, '..'));

const isLinked = lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink();
if (!isLinked && isAnyPackageMissing()) {
  console.log('Installing the packages …');
  // Only adds to what is there: "ci" would first delete it under whatever else runs.
  const command = existsSync('node_modules') ? 'install --no-save' : 'ci';
  const { status } = spawnSync(`npm ${command} --include=dev --loglevel=error`, { stdio: 'inherit', shell: true });
  if (status !== 0) process.exit(1);
}

await import('tsx');
await import(`./${process.argv[2]}.ts`);

function isAnyPackageMissing() {
  const installed = packagesIn('node_modules/.package-lock.json');
  return Object.entries(packagesIn('package-lock.json')).some(
    ([path, { version, optional }]) => path && !optional && installed[path]?.version !== version,
  );
}

function packagesIn(lockFile) {
  return existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, 'utf8')).packages : {};
}
