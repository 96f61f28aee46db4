/**
 * What a key of the number keyboard makes of a text: a digit, ".", "+/-", "x" (deletes the last character) or the empty
 * key (clears). The first key after a box was chosen replaces what stands in it.
 */
export function typeKey(text: string, key: string, isFirstKey = false): string {
  if (key === 'x') return text.slice(0, -1);
  if (key === '+/-') return isFirstKey ? '-' : changeSign(text);
  if (isFirstKey || !key) return key;
  if (key === '.') return text.includes('.') ? text : text + key;

  const isZero = text !== '-' && !text.includes('.') && !Number.parseFloat(text);
  return isZero ? key : text + key;
}

function changeSign(text: string): string {
  const number = Number.parseFloat(text);
  if (Number.isNaN(number)) return text === '-' ? '' : '-';
  return String(-number);
}
