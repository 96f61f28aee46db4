/** Where the boxes of a page differ in how the sign is typed. */
export interface SignRules {
  /** "-" and then 5 give "5": the sign is typed after the number. */
  replacesLoneMinus?: boolean;
  /** "+/-" does nothing in an empty box. */
  ignoresSignOfEmpty?: boolean;
}

/**
 * What a key of the number keyboard makes of a text: a digit, ".", "+/-", "x" (deletes the last character) or the empty
 * key (clears). The first key after a box was chosen replaces what stands in it.
 */
export function typeKey(text: string, key: string, isFirstKey = false, rules: SignRules = {}): string {
  if (key === 'x') return text.slice(0, -1);
  if (key === '+/-' && !text && rules.ignoresSignOfEmpty) return '';
  if (key === '+/-') return isFirstKey ? '-' : changeSign(text);
  if (isFirstKey || !key) return key;
  if (key === '.') return text.includes('.') ? text : text + key;

  if (text === '-') return rules.replacesLoneMinus ? key : text + key;
  const isZero = !text.includes('.') && !Number.parseFloat(text);
  return isZero ? key : text + key;
}

function changeSign(text: string): string {
  const number = Number.parseFloat(text);
  if (Number.isNaN(number)) return text === '-' ? '' : '-';
  return String(-number);
}
