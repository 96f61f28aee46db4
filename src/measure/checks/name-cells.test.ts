/*
 * Checks how equal name levels merge into table cells, by comparing only the cells that are drawn.
 */
import { expect, test } from 'vitest';
import { isDrawn, nameCells } from './name-cells';

/**
 * Writes a cell as name, rowspan, colspan: "a21" is "a" over two rows and one column, and an empty
 * cell is just "11".
 */
const drawn = (names: string[]) =>
  nameCells(names).rows.map((row) =>
    row
      .filter(isDrawn)
      .map(({ name, rowspan, colspan }) => `${name}${rowspan}${colspan}`)
      .join(' '),
  );

// In the last case the first "a" is two rows high and its neighbour one, so they don't merge
// sideways.
test.each([
  ['a common first level', ['a>x', 'a>y', 'b>y2'], ['a21 x11', 'y11', 'b11 y211']],
  ['equal texts under different parents', ['a>x', 'b>x'], ['a11 x21', 'b11']],
  ['empty cells stay apart and end a run', ['a>x', 'b', 'c', 'd>x'], ['a11 x11', 'b11 11', 'c11 11', 'd11 x11']],
  ['a block', ['a>a>x', 'a>a>y'], ['a22 x11', 'y11']],
  ['neighbours of different heights', ['a>a', 'a>b'], ['a21 a11', 'b11']],
])('%s', (_, names, expected) => expect(drawn(names)).toEqual(expected));

test('a table without rows has one name column', () => expect(nameCells([]).levels).toBe(1));
