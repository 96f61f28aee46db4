/** What the groups of a downloaded sub-project begin with. Those of its report lack the "v2". */
export const groupStem = (dangerousId: string) => `dangerous-project-v2-${dangerousId}-`;
export const mainGroup = (dangerousId: string) => `${groupStem(dangerousId)}main`;
export const operationGroup = (dangerousId: string, recordId: string) => `dangerous-project-${dangerousId}-${recordId}`;

/** The register's photos of a machine, and those that confirm its dismantling. */
export const machineGroup = (machineId: string) => `hoisting-record-${machineId}`;
export const dismantlingGroup = (machineId: string) => `${machineGroup(machineId)}-main`;
