import { constants, createDecipheriv, createHash, generateKeyPairSync, privateDecrypt } from 'node:crypto';
import { settings } from '../src/settings';

const day = 24 * 60 * 60 * 1000;

export const md5 = (text: string) => createHash('md5').update(text).digest('hex');

/** The signature that the app and this server make of a captcha code. */
export const sign = (code: string) => md5(settings.signPrefix + md5(code));

/** Whether the "qd" of a file's address was made by the app, at most a day ago. */
export function isFresh(signature: string): boolean {
  const { key, vector } = settings.fileSigning;
  try {
    const decipher = createDecipheriv('aes-256-cbc', key, vector).setAutoPadding(false);
    const time = decipher.update(signature, 'base64', 'utf8') + decipher.final('utf8');
    return Math.abs(Date.now() - new Date(time.replaceAll('\0', '').replace(' ', 'T')).getTime()) < day;
  } catch {
    return false;
  }
}

/** The key pair of one running server, under which passwords arrive. */
export function passwordKeys() {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  });
  return {
    publicKey,
    /** Node no longer takes this padding off by itself: 0, 2, random bytes, 0, the text. */
    decrypt(password: string): string {
      try {
        const key = { key: privateKey, padding: constants.RSA_NO_PADDING };
        const padded = privateDecrypt(key, Buffer.from(password, 'base64'));
        return padded.subarray(padded.indexOf(0, 2) + 1).toString();
      } catch {
        return '';
      }
    },
  };
}
