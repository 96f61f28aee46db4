/** The end of a text that fits a width, where a Chinese character is as wide as two Latin ones. */
export function textTail(text: string, width: number): string {
  const characters = [...text];
  let start = characters.length;
  for (let room = width; start > 0; start--) {
    room -= characters[start - 1] > '\u00ff' ? 2 : 1;
    if (room < 0) break;
  }
  return characters.slice(start).join('');
}
