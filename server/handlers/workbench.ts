import { answers } from '../handlers';

/** What unlocks tiles on the workbench. The builder's people have a picket team. */
export default answers({
  'safe.getPicketCheckByUser': ({ enterpriseId, teamType }, { user }) =>
    user.unit === '50001' && teamType === '1'
      ? { id: `${enterpriseId}-picket`, teamName: '安全纠察一队', picketCheckTeamMemberList: [] }
      : null,

  'safe.getMemberPartnerType': (_, { user }) => user.unit === '50001',
});
