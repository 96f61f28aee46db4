import { spawnSync } from 'node:child_process';
import { cpus, loadavg } from 'node:os';

/** `npm run bench -- 消息 keys` times only what is named so, and `--built` takes the gallery build that is there. */
const options = process.argv.slice(3);
const names = options.filter((option) => !option.startsWith('--'));
const isAsked = (name: string) => !names.length || names.some((one) => name.includes(one));

const build = ['scripts/run.mjs', 'build', '--gallery'];
if (!options.includes('--built') && spawnSync(process.execPath, build, { stdio: 'inherit' }).status) process.exit(1);
console.log(`Load ${loadavg()[0].toFixed(1)} on ${cpus().length} cores\n`);
if (isAsked('tables')) await import('./bench-tables');
if (isAsked('keys')) await import('./bench-keys');
const { benchSites } = await import('./bench-sites');
await benchSites(isAsked);
