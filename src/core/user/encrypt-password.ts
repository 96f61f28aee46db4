import { Velmor } from '../velmor';

/** False without a usable public key. */
export async function encryptPassword(password: string): Promise<string | false> {
  const key = Velmor.config.get('pubKey');
  // Without a key, the library would make one of its own.
  if (!key) return false;
  const { JSEncrypt } = await import('jsencrypt');
  const rsa = new JSEncrypt();
  rsa.setPublicKey(key);
  return rsa.encrypt(password);
}
