/**
 * Reads table files: unlike the platform's decoder it takes stray and malformed bytes as characters, so that one
 * damaged byte spoils one character.
 */
export function decodeUtf8(bytes: Uint8Array): string {
  const pieces: string[] = [];
  const units = new Uint16Array(1 << 14);
  let length = 0;
  let next = 0;

  while (next < bytes.length) {
    const first = bytes[next++];
    if (first < 0xc0) units[length++] = first;
    else {
      const following = first < 0xe0 ? 1 : first < 0xf0 ? 2 : first < 0xf8 ? 3 : first < 0xfc ? 4 : 5;
      let code = first & (following === 1 ? 0x1f : following === 2 ? 0x0f : following === 3 ? 0x07 : 0x03);
      for (let i = 0; i < following; i++) code = (code << 6) | (bytes[next++] & 0x3f);
      if (code > 0xffff) {
        units[length++] = 0xd800 | (((code - 0x10000) >> 10) & 0x3ff);
        units[length++] = 0xdc00 | (code & 0x3ff);
      } else units[length++] = code;
    }
    if (length > units.length - 2) {
      pieces.push(String.fromCharCode.apply(null, units.subarray(0, length) as unknown as number[]));
      length = 0;
    }
  }
  pieces.push(String.fromCharCode.apply(null, units.subarray(0, length) as unknown as number[]));
  return pieces.join('');
}
