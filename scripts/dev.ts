import { spawn } from 'node:child_process';

/** The live-reload server with the page gallery, and behind it the sample site, which restarts when its files change. */
const port = Number(process.env.PORT ?? 8100);
const site = `http://localhost:${port + 1}`;

const processes = [
  start(['--watch', '--import', 'tsx', 'server/main.ts'], { PORT: String(port + 1) }),
  start(['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', String(port)], { SITE: site }),
];

function start(command: string[], environment: Record<string, string>) {
  return spawn(process.execPath, command, { stdio: 'inherit', env: { ...process.env, ...environment } }).on(
    'exit',
    (code) => stop(code ?? 0),
  );
}

function stop(code: number) {
  for (const child of processes) child.kill();
  process.exit(code);
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => stop(0));
