/*
 * Runs the filter for usable drawings and then the choice for a region, and compares only the id
 * of the drawing that wins.
 */
import { preferredDrawing, usableDrawings } from './find-drawing';

/**
 * A region's id begins with its parent's: the first ten characters here.
 */
const region = 'AAAAABBBBBCCCCC';
const parent = 'AAAAABBBBB';
/**
 * Without a polygon the drawing belongs to the region as a whole; with one, the region is a part
 * of it.
 */
const drawing = (drawingId: string, regionId: string, polygon: string | null = null) => ({
  drawingId,
  regionId,
  polygon,
});
const file = (id: string, name = `${id}.png`) => ({ id, uniqueId: id, name });

// The better drawing comes second in the first three rows, so taking the first would fail.
it.each([
  ['its own whole drawing', [drawing('part', region, '{}'), drawing('whole', region)], 'whole'],
  ['a part of a drawing', [drawing('above', parent), drawing('part', region, '{}')], 'part'],
  ['the drawing of the parent', [drawing('other', 'AAAAABBBBBDDDDD'), drawing('above', parent)], 'above'],
  ['no drawing without a file', [drawing('lost', region)], undefined],
  ['no drawing that only a desktop opens', [drawing('cad', region)], undefined],
])('finds %s', (_, drawings, found) => {
  // 'lost' is left out on purpose. The arrow matters: `map(file)` would pass the index as the
  // name.
  const files = [...['part', 'whole', 'above', 'other'].map((id) => file(id)), file('cad', '平面图.dwg')];
  expect(preferredDrawing(usableDrawings(drawings, files), region)?.drawingId).toBe(found);
});
