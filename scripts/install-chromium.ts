import { spawnSync } from 'node:child_process';
import { findChromium, findHeadlessShell } from './find-chromium';

/** Sees to a browser and to Chinese letters in it. Only root on Debian can be helped; others are told what to do. */
const packages = [
  ...(findChromium() ? [] : ['chromium']),
  ...(findHeadlessShell() ? [] : ['chromium-headless-shell']),
  ...(run('fc-list :lang=zh-cn').stdout ? [] : ['fonts-noto-cjk']),
];

if (packages.length && process.getuid?.() === 0 && run('apt-get --version').status === 0) {
  const install = `apt-get update && apt-get install -y --no-install-recommends ${packages.join(' ')}`;
  console.log(`Installing ${packages.join(' and ')} …`);
  run(install, 'inherit');
}

if (!findChromium()) {
  console.error('The browser tests need Chromium or Chrome: install it, or name its program in CHROMIUM.');
  process.exit(1);
}

function run(command: string, stdio: 'pipe' | 'inherit' = 'pipe') {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  return spawnSync(command, { shell: true, stdio, env, encoding: 'utf8' });
}
