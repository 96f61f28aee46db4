import { PrecacheController, PrecacheRoute, type PrecacheEntry } from 'workbox-precaching';
import { registerRoute } from 'workbox-routing';
import { NetworkFirst } from 'workbox-strategies';

// Answers for the files of one build and for the settings. Every other request passes it by.

declare const self: ServiceWorkerGlobalScope;
declare const BUILD_FILES: PrecacheEntry[];

/** So many files come down at a time: one after the other, a thousand small ones take minutes on a site's network. */
const LANES = 4;

const build = controllerOf(BUILD_FILES);
registerRoute(new PrecacheRoute(build, { ignoreURLParametersMatching: [/./], cleanURLs: false }));
self.addEventListener('activate', (event) => build.activate(event));
self.addEventListener('install', (event) => {
  for (let lane = 0; lane < LANES; lane++)
    controllerOf(BUILD_FILES.filter((_, index) => index % LANES === lane)).install(event);
});

const settingsUrl = new URL('settings.json', self.location.href).href;
const settings = new NetworkFirst({
  cacheName: 'settings',
  networkTimeoutSeconds: 3,
  plugins: [
    {
      // An error page, or the login page of a wireless network, is no better than no answer.
      async fetchDidSucceed({ response }) {
        if (!response.ok) throw new Error(`settings.json: ${response.status}`);
        await response.clone().json();
        return response;
      },
    },
  ],
});
registerRoute(({ url }) => url.href === settingsUrl, settings);

self.addEventListener('install', (event) =>
  event.waitUntil(Promise.all(settings.handleAll({ event, request: settingsUrl }))),
);

self.addEventListener('message', (event) => {
  if (event.data === 'take over') event.waitUntil(self.skipWaiting());
  // The page that registered the worker is served from now on, unless a deployment came between the two.
  else if (event.data?.build && build.getCacheKeyForURL(event.data.build)) event.waitUntil(self.clients.claim());
});

function controllerOf(files: PrecacheEntry[]): PrecacheController {
  const controller = new PrecacheController();
  controller.addToCacheList(files);
  return controller;
}
