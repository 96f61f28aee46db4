/*
 * Serves hoisting machines, the confirmations of their dismantling and the applications that go
 * through approval. Machines and confirmations lie in separate tables and are joined by the
 * machine's id when a stage is read. Approval steps are handed to takeStep, and the log is read
 * from the flows table, where an unknown id gives an empty list.
 */
import type { DismantleConfirmation } from '../../../src/api/v2/safety/hoisting.model';
import { answers, outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import { projectsOf, regions } from '../../site/base/regions';
import { dismantlings, hoistingMachines } from '../../site/dangerous/hoisting-machines';
import { applications, flows, processNodes, takeStep } from '../../site/dangerous/hoisting-matters';

export default answers({
  'dangerous.queryHoistingMachineryRegion': ({ enterpriseId }, { site }) => {
    // The stages that have at least one machine; a Set, as several machines may share a stage.
    const stages = new Set(
      site
        .get(hoistingMachines)
        .all()
        .map(({ regionId }) => regionId),
    );
    // Projects and stages are copied so that the filtered children do not end up in the regions
    // table. Projects left without a stage are dropped.
    return projectsOf(site.get(regions), enterpriseId)
      .map((project) => ({
        ...project,
        children: project.children.filter(({ id }) => stages.has(id)).map((stage) => ({ ...stage, children: [] })),
      }))
      .filter(({ children }) => children.length);
  },

  'dangerous.getHoistingMachineryByRegion': ({ regionId }, { site }) =>
    site
      .get(hoistingMachines)
      .all((machine) => machine.regionId === regionId)
      .map((machine) => ({ ...machine, ...site.get(dismantlings).find(machine.id) })),

  'dangerous.setHoistingMachineryState': ({ body }, { site, user }) => {
    // The user is set after the spread, so a sent creatorUserId is replaced. Reading a stage later
    // lays these fields over the machine with the same id.
    site.get(dismantlings).put(body.map((one: DismantleConfirmation) => ({ ...one, creatorUserId: user.id })));
    return true;
  },

  'dangerous.getMachineItemApprove': ({ id }, { site }) => {
    const application = site.get(applications).find(id);
    if (!application) throw new Refusal(404, '起重机械事项不存在');
    return application;
  },

  'dangerous.postMachineItemApprove': ({ body }, { site }) => {
    site.get(applications).put([body]);
    return true;
  },

  'processNodeApi.getProcessNodeList': () => page(processNodes),
});

/** Later steps come by `postFlowApproval`, which the station's notices share. */
export const approvalSystem = outsideAnswers({
  'POST /api/v2/enterprise/{server}/WaitIAudit/SaveItemApproval + body': ({ body }, call) => takeStep(call, body),

  'GET /api/v2/enterprise/{server}/WaitIAudit/queryItemApprovalLog?id': ({ id }, { site }) =>
    site.get(flows).find(id)?.log ?? [],
});
