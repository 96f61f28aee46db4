/*
 * Checks which end of a text fits sixteen columns, Chinese characters counting as two.
 */
import { textTail } from './text-tail';

it.each([
  ['滨江花园三期十二号楼一层', '三期十二号楼一层'],
  ['Riverside Garden, Block 12', 'Garden, Block 12'],
  ['滨江花园12号楼东单元3层301室', '楼东单元3层301室'],
  ['1号楼', '1号楼'],
  ['', ''],
])('%j ends in %j', (text, tail) => expect(textTail(text, 16)).toBe(tail));
