import { createApp } from './app';

const app = await createApp(console.log);
const address = await app.listen({ port: Number(process.env['PORT'] ?? 8100), host: '0.0.0.0' });
console.log(address);
