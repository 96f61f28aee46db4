/*
 * Covers numeric order, versions that differ only in trailing zeros, and versions where one has
 * more parts than the other.
 */
import { isNewerVersion } from './is-newer-version';

describe('isNewerVersion', () => {
  it.each([
    ['1.3.0', '1.2.3', true],
    ['1.5.0', '2.0.0', false],
    ['1.10.0', '1.9.0', true],
    ['1.9.0', '1.10.0', false],
    ['1.2.3', '1.2.3', false],
    ['1.2', '1.2.0', false],
    ['1.2.0', '1.2', false],
    ['1.2.1', '1.2', true],
    ['1.2', '1.2.1', false],
  ])('%s after %s: %s', (version, than, isNewer) => expect(isNewerVersion(version, than)).toBe(isNewer));
});
