/*
 * Pins the clock, signs an address and decrypts the signature with Node's own cipher, so the check
 * does not rest on the library that made it.
 */
import { createDecipheriv } from 'node:crypto';
import { settings } from '../../settings';
import { UrlEncryption } from './url-encryption';

const address = 'https://files.example/api/v2/files/7/content';

// Months count from 0, so 4 is May. The date is local time, as dayjs formats it, so the machine's
// time zone does not matter.
beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 4, 6, 7, 8, 9) }));
afterEach(() => vi.useRealTimers());

describe('UrlEncryption', () => {
  it('appends the time, which the file server can read', () => {
    const signed = UrlEncryption.encryption(address);
    const { key, vector } = settings.fileSigning;
    // The text is filled up with zero bytes, not PKCS#7 padding, so final() would throw if it
    // tried to remove that.
    const decipher = createDecipheriv('aes-256-cbc', key, vector).setAutoPadding(false);
    const signature = signed.slice(`${address}?qd=`.length);
    // The 19 characters of the time become two blocks, 32 bytes, which base64 writes as 44
    // characters.
    expect(signature).toHaveLength(44);
    expect(decipher.update(signature, 'base64', 'utf8') + decipher.final('utf8')).toBe(
      '2024-05-06 07:08:09'.padEnd(32, '\0'),
    );
  });

  it('signs an address once and encodes it whole when asked', () => {
    const signed = UrlEncryption.encryption(`${address}?size=100`);
    expect(signed).toContain('?size=100&qd=');
    expect(UrlEncryption.encryption(signed)).toBe(signed);
    expect(UrlEncryption.encryption(signed, true)).toBe(encodeURIComponent(signed));
  });
});
