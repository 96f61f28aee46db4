/*
 * Runs both forRoot methods on the one shared Velmor and compares what each leaves there: first
 * the server addresses, then the config.
 */
import { CoreModule, OfflineModelModule } from './core.module';
import type { StartupOptions } from './startup-options';
import { Velmor } from './velmor';

const before = { api: 'old', nApi: 'old', file: 'old' };

it.each<[StartupOptions, typeof before, typeof before]>([
  [{ api: 'a' }, { api: 'a', nApi: 'a', file: 'old' }, { api: 'a', nApi: 'a', file: 'old' }],
  [{ nApi: 'n' }, { api: 'old', nApi: 'n', file: 'old' }, { api: 'n', nApi: 'n', file: 'n' }],
  [{}, { api: 'old', nApi: '', file: 'old' }, { api: 'old', nApi: '', file: 'old' }],
])('fills the server addresses from %j', (options, core, offline) => {
  for (const [module, expected] of [[CoreModule, core] as const, [OfflineModelModule, offline] as const]) {
    // Velmor outlives the call, so it is reset for each module; otherwise the second would start
    // from what the first wrote.
    Object.assign(Velmor, before);
    module.forRoot(options);
    expect(Velmor).toMatchObject(expected);
  }
});

it('starts with the defaults of whoever configured last', () => {
  CoreModule.forRoot(undefined, { name: '质量' });
  const { config } = Velmor;
  OfflineModelModule.forRoot(undefined, { name: '安全' });
  // Without options OfflineModelModule installs no config, so the object from CoreModule stays; an
  // empty object is enough to replace it.
  expect(Velmor.config).toBe(config);
  expect(config.get('name')).toBe('质量');
  OfflineModelModule.forRoot({}, { name: '安全' });
  expect(Velmor.config.get('name')).toBe('安全');
});
