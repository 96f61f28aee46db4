/**
 * Turns text into values without running it. The text is first cut completely into tokens; then a
 * recursive descent takes them off the front of one shared array, so each reader leaves the next
 * one exactly what it has not used. Text that can't be cut, breaks the grammar or has tokens left
 * over comes back unchanged.
 */
type Token = { kind: 'sign' | 'number' | 'text' | 'word'; text: string };

/**
 * The sticky flag makes each match begin where the last one ended, so a character that fits no
 * group stops the cutting instead of being skipped.
 */
const TOKEN =
  /\s*(?:(?<sign>[[\]{},:])|(?<number>[+-]?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?)|(?<text>"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*')|(?<word>[\p{L}_$][\p{L}\p{N}_$]*))\s*/suy;

const WORDS = new Map<string, unknown>([
  ['true', true],
  ['false', false],
  ['null', null],
]);

const ESCAPES: Record<string, string> = { n: '\n', r: '\r', t: '\t', b: '\b', f: '\f' };

/**
 * Reads a text that spells a number, a truth value, null, a quoted text, or a list or record of these.
 * Any other text stands for itself: nothing that a server sends is ever run.
 */
export function parseLiteral(text: string): unknown {
  const tokens = tokenize(text);
  if (!tokens?.length) return text;
  try {
    const value = readValue(tokens);
    // Leftover tokens mean that only the beginning was readable: `1 2` stays a text and does not
    // become 1.
    return tokens.length ? text : value;
  } catch (error) {
    if (error instanceof SyntaxError) return text;
    throw error;
  }
}

function tokenize(text: string): Token[] | undefined {
  const tokens: Token[] = [];
  // After a text that was read to its end, the shared pattern still points there; without the
  // reset the next text would not be read from its start.
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < text.length) {
    const groups = TOKEN.exec(text)?.groups;
    if (!groups) return undefined;
    const [kind, value] = Object.entries(groups).find(([, group]) => group !== undefined)!;
    tokens.push({ kind: kind as Token['kind'], text: value });
  }
  return tokens;
}

/** Takes one value off the front of the tokens. */
function readValue(tokens: Token[]): unknown {
  const token = tokens.shift();
  if (token?.kind === 'number') return Number(token.text);
  if (token?.kind === 'text') return unquote(token.text);
  if (token?.kind === 'word' && WORDS.has(token.text)) return WORDS.get(token.text);
  if (token?.text === '[') return readItems(tokens, ']', readValue);
  if (token?.text === '{') return Object.fromEntries(readItems(tokens, '}', readField));
  throw new SyntaxError();
}

function readItems<Item>(tokens: Token[], end: string, read: (tokens: Token[]) => Item): Item[] {
  const items: Item[] = [];
  // Only an empty list may close here. After a comma another item is due, so `[1,]` throws and the
  // whole text stands for itself.
  if (takeSign(tokens, end)) return items;
  do items.push(read(tokens));
  while (takeSign(tokens, ','));
  if (!takeSign(tokens, end)) throw new SyntaxError();
  return items;
}

function readField(tokens: Token[]): [string, unknown] {
  const key = tokens.shift();
  // A key may go without quotes, as in `{a:1}`; only a sign can't be one.
  if (!key || key.kind === 'sign' || !takeSign(tokens, ':')) throw new SyntaxError();
  return [key.kind === 'text' ? unquote(key.text) : key.text, readValue(tokens)];
}

function takeSign(tokens: Token[], sign: string): boolean {
  const isNext = tokens[0]?.kind === 'sign' && tokens[0].text === sign;
  if (isNext) tokens.shift();
  return isNext;
}

function unquote(text: string): string {
  return text
    .slice(1, -1)
    .replace(/\\(?:u([\da-fA-F]{4})|(.))/gs, (_, code, char) =>
      code ? String.fromCharCode(parseInt(code, 16)) : (ESCAPES[char] ?? char),
    );
}
