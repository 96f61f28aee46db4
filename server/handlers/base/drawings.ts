import { Drawing, type DrawingGeometry } from '../../../src/api/v2/files/drawing.model';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import { geometries } from '../../site/base/geometries';

/** The group under which the procedure acceptance of a stage asks for the outlines of its buildings. */
const outlinesOf = /^remote-s-biz16384-geo-16384-(\w+)$/;

export default answers({
  'drawings.query': ({ uniqueId, group = '', startsWith }, { site }) => {
    const stage = outlinesOf.exec(group)?.[1];
    if (stage) return site.get(geometries).all((one) => one.group === `epc-world-${stage}`);
    return site
      .get(geometries)
      .all(
        (one) =>
          (uniqueId === Drawing.All || one.uniqueId === uniqueId) &&
          (startsWith === 'true' ? one.group.startsWith(group) : one.group === group),
      );
  },

  'drawings.get': ({ id }, { site }) => {
    const found = site.get(geometries).find(id);
    if (!found) throw new Refusal(404, '图形不存在');
    return found;
  },

  /** Under "all" whole groups arrive; a group without points as one record without an id. */
  'drawings.batchs': ({ uniqueId, body }, { site, user }) => {
    const table = site.get(geometries);
    const sent: DrawingGeometry[] = body;
    if (uniqueId === Drawing.All) {
      const groups = new Set(sent.map(({ group }) => group));
      table.delete(table.all(({ group }) => groups.has(group)).map(({ id }) => id));
    }
    table.put(sent.filter(({ id }) => id).map((one) => ({ ...one, creatorUserId: String(user.id) })));
    return true;
  },
});
