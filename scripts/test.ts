import { spawn } from 'node:child_process';

interface Check {
  script: string;
  /** Checks that it waits for and needs. */
  needs?: string[];
  hasTests?: boolean;
}

interface Result {
  isFine: boolean;
  output: string;
}

/** Runs every check, side by side, and prints in full only those that failed. */
const checks: Check[] = [
  // The build checks the templates.
  { script: 'types:quick' },
  { script: 'build:gallery' },
  { script: 'unit', hasTests: true },
  { script: 'unit:server', hasTests: true },
  { script: 'lint' },
  { script: 'format:check' },
  { script: 'install:chromium' },
  { script: 'e2e', hasTests: true, needs: ['build:gallery', 'install:chromium'] },
];

const results = new Map<string, Promise<Result>>();
for (const check of checks) results.set(check.script, run(check));

let passed = 0;
let failed = 0;
for (const { script, hasTests } of checks) {
  const { isFine, output } = await results.get(script)!;
  if (hasTests) passed += count(output, 'passed');
  if (isFine && hasTests && count(output, 'flaky'))
    console.log(`\n━━━ npm run ${script} passed only at another try\n\n${shorten(output.trim())}`);
  if (isFine) continue;
  failed += (hasTests && count(output, 'failed')) || 1;
  console.log(`\n━━━ npm run ${script}\n\n${shorten(output.trim())}`);
}
console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);

async function run({ script, needs = [] }: Check): Promise<Result> {
  for (const need of needs)
    if (!(await results.get(need)!).isFine) return { isFine: false, output: `Not run, since ${need} failed.` };

  const start = Date.now();
  const child = spawn(`npm run --silent ${script}`, {
    shell: true,
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...process.env, NO_COLOR: '1' },
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', (text) => (output += text));
  const isFine = await new Promise<boolean>((resolve) => child.on('close', (code) => resolve(code === 0)));
  console.log(`${isFine ? '✓' : '✗'} ${script}, ${Math.round((Date.now() - start) / 1000)} s`);
  return { isFine, output };
}

/** Without the lists of what was built and of what passed. */
function shorten(output: string, head = 120, tail = 40): string {
  const lines = output.split('\n').filter((line) => !/^\S+\.(js|css) +\||^ *✓ /.test(line));
  const cut = lines.length - head - tail;
  if (cut > 0) lines.splice(head, cut, `… ${cut} lines more …`);
  return lines.join('\n');
}

/** The last number before the word, since test runners close with their totals. */
function count(output: string, word: string): number {
  return Number([...output.matchAll(RegExp(`(\\d+) ${word}`, 'g'))].at(-1)?.[1] ?? 0);
}
