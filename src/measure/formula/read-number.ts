type Text = string | number | null | undefined;

const NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)/;

/** The number at the start of a text: 5.5 of "5.5mm"; not a number when the text starts with none. */
export function leadingNumber(text: Text): number {
  if (typeof text === 'number') return text;
  return Number(NUMBER.exec(text ?? '')?.[0] ?? NaN);
}

/** The number that a whole text spells: none of "5.5mm", and 0 of the empty text. */
export function wholeNumber(text: Text): number {
  if (typeof text === 'number') return text;
  if (text === '') return 0;
  const number = NUMBER.exec(text ?? '')?.[0];
  return number === text ? Number(number) : NaN;
}
