/*
 * Answers which projects and which team a picket check can use, passing the project request on to
 * the enterprise's regions.
 */
import { answers } from '../../handlers';
import { people } from '../../site/base/people';
import { teamNames } from '../../site/safety/inspections';

/** One team of each type checks all projects under construction. */
export default answers({
  'safe.queryPicketCheckApp': ({ enterpriseId }, call) =>
    call.forward('GET', `/api/v2/enterprise/${enterpriseId}/regions?regionType=3&status=2&fields=extends`),

  'safe.queryPicketCheck': ({ enterpriseId, TeamType = '1' }, { site }) => {
    const members = site.get(people).all(({ job }) => job === '安全员' || job === '安全工程师');
    const picketCheckTeamMemberList = members.map(({ id, name }) => ({ accountNumber: String(id), name }));
    // Without a `TeamType` the id ends in `-picket-1`. The type changes only id and name; the
    // members stay the same.
    return {
      items: [{ id: `${enterpriseId}-picket-${TeamType}`, teamName: teamNames[TeamType], picketCheckTeamMemberList }],
    };
  },
});
