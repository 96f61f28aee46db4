import { answers, outsideAnswers } from '../handlers';

/** What unlocks and counts on the workbench. The builder's people have a picket team, and matters to approve. */
export default answers({
  'safe.getPicketCheckByUser': ({ enterpriseId, teamType }, { user }) =>
    user.unit === '50001' && teamType === '1'
      ? { id: `${enterpriseId}-picket`, teamName: '安全纠察一队', picketCheckTeamMemberList: [] }
      : null,

  'safe.getMemberPartnerType': (_, { user }) => user.unit === '50001',

  'sourceExtension.getRegionMemberRelationship': (_, { user }) =>
    user.unit === '50001'
      ? [{ sourceId: 'GC00001', enterpriseType: 2, enterpriseName: '宏筑建筑工程有限公司', jobNumber: user.jobNumber }]
      : [],
});

export const approvals = outsideAnswers({
  'POST /api/v2/enterprise/{server}/WaitIAudit/queryItemApprovals + body': ({ body }) =>
    body.engSource.length && body.status === 4
      ? [
          { id: 'SP-1', type: 1 },
          { id: 'SP-2', type: 16 },
          { id: 'SP-3', type: 64 },
        ]
      : [],
});
