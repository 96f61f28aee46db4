// Runs a script of this folder by name. It is plain JavaScript, since it also installs what TypeScript needs.
import { spawnSync } from 'node:child_process';
import { lstatSync, statSync } from 'node:fs';
import { resolve } from 'node:path';

process.chdir(resolve(import.meta.dirname, '..'));

const timeOf = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const isLinked = lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink();

if (!isLinked && timeOf('node_modules/.package-lock.json') < timeOf('package-lock.json')) {
  console.log('Installing the packages …');
  const { status } = spawnSync('npm ci --include=dev', { stdio: 'inherit', shell: true });
  if (status !== 0) process.exit(1);
}

await import('tsx');
await import(`./${process.argv[2]}.ts`);
