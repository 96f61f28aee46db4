/*
 * Follows the connection state from the network's reports to what the pages are told, with a fake
 * clock in place of the settling time. The service registers its listener when constructed; the
 * tests keep it and call it to play a connection that comes or goes.
 */
import { VelmorEvent } from '../velmor-event';
import { NetworkMode, NetworkService } from './network-service';

const events = new VelmorEvent();
let changes: number;
let report: (isConnected: boolean) => void;

function start(type: string) {
  const network = { type, onChange: (listener: typeof report) => void (report = listener) };
  return { network, service: new NetworkService(events, network) };
}

beforeEach(() => {
  vi.useFakeTimers();
  changes = 0;
  events.on('network:changed', () => changes++);
});
afterEach(() => {
  events.un('network:changed');
  vi.useRealTimers();
});

// A type that the service doesn't know, such as satellite, counts as online.
it.each([
  ['none', false],
  ['2g', false],
  ['3g', false],
  ['cellular', false],
  ['4g', true],
  ['wifi', true],
  ['ethernet', true],
  ['satellite', true],
])('%s counts as online: %s, once the connection has settled', (type, isOnline) => {
  const { service } = start(type);
  // Until the 3000 ms are over the service assumes wifi, even when the type is none.
  expect(service.isOnline()).toBe(true);
  vi.advanceTimersByTime(3000);
  expect(service.isOnline()).toBe(isOnline);
  expect(changes).toBe(1);
});

it('sees a lost connection at once and lets the user overrule it', () => {
  const { service } = start('wifi');
  vi.advanceTimersByTime(3000);
  report(false);
  expect([service.modeIsOnline(), changes]).toEqual([false, 2]);
  service.togger();
  expect([service.useNetwork, service.modeIsOnline(), changes]).toEqual([NetworkMode.Online, true, 3]);
  service.togger();
  expect([service.useNetwork, service.modeIsOnline(), changes]).toEqual([NetworkMode.Offline, false, 4]);
  // The connection is back, yet the chosen offline mode outweighs it: only isOnline turns true.
  report(true);
  vi.advanceTimersByTime(3000);
  expect([service.isOnline(), service.modeIsOnline(), changes]).toEqual([true, false, 5]);
});
