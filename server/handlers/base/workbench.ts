import { answers } from '../../handlers';
import { teamNames } from '../../site/safety/inspections';

/** What unlocks tiles on the workbench. The builder's people have a picket team, the owner's a patrol. */
export default answers({
  'safe.getPicketCheckByUser': ({ enterpriseId, teamType = '1' }, { user }) =>
    user.unit === (teamType === '1' ? '50001' : '01001')
      ? { id: `${enterpriseId}-picket-${teamType}`, teamName: teamNames[teamType], picketCheckTeamMemberList: [] }
      : null,

  'safe.getMemberPartnerType': (_, { user }) => user.unit === '50001',
});
