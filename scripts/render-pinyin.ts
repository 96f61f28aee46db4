// Writes the initials of the Chinese characters, as the search of the app's lists reads them:
// node --import tsx scripts/render-pinyin.ts
import { writeFileSync } from 'node:fs';
import { pinyin } from 'pinyin-pro';

const FIRST = 0x4e00;
const LAST = 0x9fa5;

/** Where the app's users expect something else than the dictionary says. */
const USUAL: Record<string, string> = { 丂: 'Y' };
const READINGS: Record<string, string> = Object.fromEntries(
  (
    '丁DZ 万WM 且QJ 乐YL 会KH 传ZC 伽QJG 单SDC 呵KHA 咯LKG 哦WOE 疋YSP 矜QJG 秘MLB 缲ZSQ 轧ZYG 镡XTC 魄TPB 龟QJG ' +
    '呃E 呕O 哎A 唉A 啊A 嗳A 挨A 捱A 沤O 熬A 诶E'
  )
    .split(' ')
    .map((entry) => [entry[0], entry.slice(1)]),
);

const everyday = everydayCharacters();
let usual = '';
let readings = '';
for (let code = FIRST; code <= LAST; code++) {
  const character = String.fromCharCode(code);
  usual += USUAL[character] ?? initials(character, false)[0] ?? 'Y';
  const all = READINGS[character] ?? (everyday.has(character) ? initials(character, true).join('') : '');
  if (all.length > 1 || character in READINGS) readings += character + all;
}

writeFileSync(
  'src/widgets/search/pinyin-initials.ts',
  `// Written by scripts/render-pinyin.ts.

/** The initial of the usual reading of each character from U+4E00 to U+9FA5. */
export const USUAL_INITIALS =
  '${usual}';

/** The characters that are read in several ways, each followed by the initials of its readings. */
export const SEVERAL_INITIALS =
  '${readings}';
`,
);

/** A character without a Mandarin reading has no initials. */
function initials(character: string, multiple: boolean): string[] {
  const readings = pinyin(character, { multiple, type: 'array', toneType: 'none' });
  const letters = readings.map((reading) => reading.normalize('NFD')[0].toUpperCase());
  return [...new Set(letters)].filter((letter) => /[A-Z]/.test(letter));
}

/** Rare readings of rare characters would only make the search find less. GB 2312 holds the everyday ones. */
function everydayCharacters(): Set<string> {
  const decoder = new TextDecoder('gb2312');
  const characters = new Set<string>();
  for (let row = 0xb0; row <= 0xf7; row++)
    for (let cell = 0xa1; cell <= 0xfe; cell++) characters.add(decoder.decode(new Uint8Array([row, cell])));
  return characters;
}
