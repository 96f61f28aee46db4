// The build writes worker/service-worker.ts over this file. Under `npm run dev` it removes the worker that `npm start`
// has left at the same address, which would go on serving the old build.
self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.registration.unregister()));
