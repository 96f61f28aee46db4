/*
 * Answers the drawing calls from the site's table of geometries: a filter by owner and group, a
 * lookup by id, and a write that replaces whole groups or puts single records.
 */
import { Drawing, type DrawingGeometry } from '../../src/api/v2/drawing.model';
import { answers } from '../handlers';
import { Refusal } from '../refusal';
import { geometries } from '../site/geometries';

export default answers({
  'drawings.query': ({ uniqueId, group = '', startsWith }, { site }) =>
    site
      .get(geometries)
      .all(
        (one) =>
          (uniqueId === Drawing.All || one.uniqueId === uniqueId) &&
          (startsWith === 'true' ? one.group.startsWith(group) : one.group === group),
      ),

  'drawings.get': ({ id }, { site }) => {
    const found = site.get(geometries).find(id);
    if (!found) throw new Refusal(404, '图形不存在');
    return found;
  },

  /** Under "all" whole groups arrive; a group without points as one record without an id. */
  'drawings.batchs': ({ uniqueId, body }, { site }) => {
    const table = site.get(geometries);
    const sent: DrawingGeometry[] = body;
    if (uniqueId === Drawing.All) {
      const groups = new Set(sent.map(({ group }) => group));
      // The old records go first, so that whatever a group no longer contains disappears with
      // them.
      table.delete(table.all(({ group }) => groups.has(group)).map(({ id }) => id));
    }
    // A record without an id has named its group above, which empties it, and is not stored
    // itself.
    table.put(sent.filter(({ id }) => id));
    return true;
  },
});
