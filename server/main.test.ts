/*
 * Starts the server as a process of its own and tries TCP connections to it, to prove that other
 * machines reach it when HOST opens it and not by default.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { connect, createServer, type AddressInfo } from 'node:net';
import { networkInterfaces } from 'node:os';
import { fileURLToPath } from 'node:url';
import { expect, it, onTestFinished } from 'vitest';

/** On Linux every address of 127/8 is this machine's, and a server on the loopback address answers only to its own. */
const otherAddress =
  Object.values(networkInterfaces())
    .flat()
    .find((one) => one?.family === 'IPv4' && !one.internal)?.address ?? '127.0.0.2';

/**
 * Port 0 lets the system choose. The port must be closed again before it is handed on, or the
 * server could not bind it.
 */
async function freePort(): Promise<number> {
  const server = createServer().listen(0);
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  await once(server.close(), 'close');
  return port;
}

function answers(host: string, port: number): Promise<boolean> {
  const socket = connect(port, host);
  // A refused connection emits "error", on which once() rejects; that counts as no answer.
  return once(socket, 'connect')
    .then(
      () => true,
      () => false,
    )
    .finally(() => socket.destroy());
}

it.each([
  ['', false],
  ['0.0.0.0', true],
])('with HOST "%s", other machines reach the sample site: %s', async (HOST, isReached) => {
  const port = await freePort();
  const site = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    cwd: fileURLToPath(new URL('..', import.meta.url)),
    env: { ...process.env, HOST, PORT: String(port) },
  });
  onTestFinished(() => void site.kill());
  // main.ts prints its address after it has begun to listen, so connecting waits for output.
  await once(site.stdout, 'data');
  expect([await answers('127.0.0.1', port), await answers(otherAddress, port)]).toEqual([true, isReached]);
});
