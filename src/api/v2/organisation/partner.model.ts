/** The kind of a unit that works on a region. Queries take a bit set of these. */
export const PartnerType = { Supervision: 1, Construction: 2, Developer: 32768 } as const;

/** A unit that works on a region. */
export interface PartnerUnit {
  id: string;
  parentId?: string;
  name: string;
  /** The short name, shown before `name` for construction units. */
  aliasName?: string;
  type: number;
  /** Among construction units: 1 can answer for problems and batches, 2 are the others. */
  partnerType?: number;
  regionId?: string;
  /** Set for a subcontractor that checks its own work. */
  accountabilityUnitId?: string;
  members?: PartnerMember[];
  teams?: Team[];
  children?: PartnerUnit[];
}

export interface PartnerMember {
  id: string;
  /** The user id of the person. */
  accountNumber: string;
  name: string;
  phoneNumber?: string;
  /** The person's post; whoever has "负责人" in it is in charge of the unit. */
  job?: string;
  /** The post's title: "项目经理", "项目总监". */
  jobNumber?: string;
  /** The regions that the person answers for. */
  divides?: { regionId: string }[];
}

export interface Team {
  id: string;
  name: string;
}

/** What a unit or team works on. */
export interface Division {
  regionId: string;
  libraryId?: string;
}

/** A construction team of a stage with its unit and its work. */
export interface TeamDivision {
  id: string;
  name: string;
  unitId: string;
  unitName: string;
  divisions: Division[];
}

/** A construction unit of a stage and the regions that it answers for, which servers name in either field. */
export interface UnitDivision {
  id: string;
  name: string;
  aliasName?: string;
  contractCode?: string;
  regions?: string[];
  division?: Division[];
}

export const regionsOf = ({ regions = [], division = [] }: Pick<UnitDivision, 'regions' | 'division'>): string[] => [
  ...new Set([...regions, ...division.map(({ regionId }) => regionId)]),
];

/** Which unit or team answers for a profession in a region. */
export interface ProfessionDivision {
  type: number;
  /** The unit that the division belongs to. */
  bId: string;
  divideType: number;
  divideId: string;
  divideName: string;
  professionId: string;
  regionId: string;
}

export interface RegionDivision {
  divideId: string;
  regionId: string;
}
