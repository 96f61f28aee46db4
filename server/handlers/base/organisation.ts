/*
 * Answers questions about the enterprise tree, its people, partner units and teams. The tree is
 * built from the enterprise's id, while people and units come from the site's tables and are
 * matched by the site's part of that id. Search words are compared as plain parts of the text, so
 * a missing word finds everything.
 */
import { siteOf } from '../../../src/api/region-ids';
import type { Enterprise } from '../../../src/api/v2/organisation/enterprise.model';
import { answers } from '../../handlers';
import { enterpriseTree, teamsOf, units } from '../../site/base/organisation';
import { memberOf, people } from '../../site/base/people';
import { DAILY_STATION, supervisionTeams } from '../../site/progress/daily-plans';
import { inspected } from '../../site/safety/check-tasks';

const withAllBelow = (node: Enterprise): Enterprise[] => [node, ...node.children.flatMap(withAllBelow)];

/** A unit that only works here has no place in the owner's tree and sees all of it. */
const enterprise = (id: string): Enterprise => {
  // The search starts at the top of the tree, so `id` may name a node at any depth; one not found
  // gives the top itself.
  const top = enterpriseTree(id);
  return withAllBelow(top).find((node) => node.id === id) ?? top;
};

export default answers({
  'enterprises.query': ({ enterpriseId, key = '', self }) => {
    const own = enterprise(enterpriseId);
    const found = self === 'true' ? [own] : own.children;
    // A node stays when its own name or one below it matches, and it keeps all its children,
    // including those that do not match.
    return found.filter((node) => withAllBelow(node).some(({ name }) => name.includes(key)));
  },

  'enterprises.get': ({ id }) => enterprise(id),

  'enterprises.members': ({ enterpriseId, key = '' }, { site }) =>
    site
      .get(people)
      .all(({ name, userName, mobile }) => `${name} ${userName} ${mobile}`.includes(key))
      .map((person) => memberOf(siteOf(enterpriseId), person)),

  'enterprises.partners': ({ enterpriseId, type = '7', key = '' }, { site }) =>
    site
      .get(units)
      .all(
        ({ id, type: own, name }) => id.startsWith(siteOf(enterpriseId)) && own & Number(type) && name.includes(key),
      ),

  'enterprises.teams': ({ enterpriseId }) =>
    enterpriseId === DAILY_STATION ? supervisionTeams : teamsOf(enterpriseId),

  'enterprises.getBindEngineeringSourceId': ({ enterpriseId }) =>
    enterpriseId.startsWith('STUVK') ? Object.keys(inspected) : [],
});
