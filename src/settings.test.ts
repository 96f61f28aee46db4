/*
 * Checks that a deployed `config` is merged key by key, so a development switch it leaves out
 * stays.
 */
import { loadSettings, settings } from './settings';

it('keeps the values of the configuration that a deployment does not name', async () => {
  const deployed = { config: { name: '质量', 'home:companies': true } };
  vi.stubGlobal('fetch', async () => Response.json(deployed));
  await loadSettings();
  expect(settings.config).toEqual({ ...deployed.config, 'auth:profile:refresh': true });
});
