/*
 * Checks that table bytes decode to the expected text, damaged ones included.
 */
import { decodeUtf8 } from './utf8';

it.each<[string, number[], string]>([
  ['characters of every length', [...new TextEncoder().encode('a é 楼 𠮷')], 'a é 楼 𠮷'],
  ['a stray byte', [0xa9, 0x61], '\u00a9a'],
  ['a character that is cut off', [0x61, 0xe6, 0xa5], 'a\u6940'],
  ['half of a pair', [0xed, 0xa0, 0x81], '\ud801'],
])('reads %s', (_, bytes, text) => expect(decodeUtf8(new Uint8Array(bytes))).toBe(text));

it('reads more than one piece', () => {
  // At 11 bytes a round this makes 220,000, and the cut at 65,536 falls inside 𠮷.
  const text = '一层𠮷a'.repeat(20_000);
  expect(decodeUtf8(new TextEncoder().encode(text)) === text).toBe(true);
});
