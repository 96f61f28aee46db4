import type { AddressInfo } from 'node:net';
import { createApp } from './app';
import { BigSite } from './big-site';
import { Site } from './site';
import { people } from './site/base/people';

const port = Number(process.env['PORT'] ?? 8100);
// Its passwords are no secret: other machines reach it only when HOST says so.
const host = process.env['HOST'] || 'localhost';
const app = await createApp(console.log, process.env['BIG'] ? new BigSite() : new Site());
await app.listen({ port, host });

console.log(`http://localhost:${(app.server.address() as AddressInfo).port}\n`);
for (const { userName, password, job } of people().all((person) => person.userName))
  console.log(`  ${userName!.padEnd(12)} ${password!.padEnd(11)} ${job}`);
console.log();
