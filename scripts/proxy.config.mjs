// The live-reload server has no settings of its own: the sample site's lead the app to that site.
export default {
  '/settings.json': { target: process.env.SITE ?? 'http://localhost:8101', changeOrigin: true },
};
