const UNITS = 1 << 13;
/** Browsers decode text without Chinese many times faster, and a large file has much of it between the first and last. */
const PART = 1 << 16;

/** Reads table files. Stray and malformed bytes count as characters, so that one damaged byte spoils one character. */
export function decodeUtf8(bytes: Uint8Array): string {
  const decoder = new TextDecoder('utf-8', { fatal: true, ignoreBOM: true });
  const parts: string[] = [];
  try {
    for (let start = 0; start < bytes.length; start += PART)
      parts.push(decoder.decode(bytes.subarray(start, start + PART), { stream: true }));
    return parts.join('') + decoder.decode();
  } catch {
    return decodeDamaged(bytes);
  }
}

function decodeDamaged(bytes: Uint8Array): string {
  const pieces: string[] = [];
  const units = new Uint16Array(UNITS);
  for (let next = 0; next < bytes.length;) {
    const [length, end] = decodePiece(bytes, next, units);
    pieces.push(String.fromCharCode.apply(null, units.subarray(0, length) as unknown as number[]));
    next = end;
  }
  return pieces.join('');
}

/** Fills the units and tells how many there are and which byte comes next. */
function decodePiece(bytes: Uint8Array, next: number, units: Uint16Array): [length: number, next: number] {
  let length = 0;
  while (next < bytes.length && length < UNITS - 1) {
    const first = bytes[next++];
    if (first < 0xc0) {
      units[length++] = first;
      continue;
    }
    const following = first < 0xe0 ? 1 : first < 0xf0 ? 2 : first < 0xf8 ? 3 : first < 0xfc ? 4 : 5;
    let code = first & (following === 1 ? 0x1f : following === 2 ? 0x0f : following === 3 ? 0x07 : 0x03);
    for (let i = 0; i < following; i++) code = (code << 6) | (bytes[next++] & 0x3f);
    if (code > 0xffff) {
      units[length++] = 0xd800 | (((code - 0x10000) >> 10) & 0x3ff);
      units[length++] = 0xdc00 | (code & 0x3ff);
    } else units[length++] = code;
  }
  return [length, next];
}
