/** A construction site of an engineering, as the supervision platform keeps it. */
export interface EngineeringSite {
  id: string;
  engineeringId: string;
  sourceId?: string;
  siteId?: string;
  siteName: string;
  siteAddress?: string;
  /** In degrees, the longitude first: "114.05,22.54". */
  latitudeAndLongitude?: string;
}

/** A post that the user holds in an engineering. */
export interface EngineeringPost {
  /** The engineering's id on the supervision platform. */
  sourceId: string;
  enterpriseType: number;
  enterpriseName: string;
  /** The post's title: "项目经理". */
  jobNumber: string;
}

/** The same as the supervision system takes it. */
export interface EngSourceEntry {
  sourceId: string;
  UnitType: number;
  UnitTypeName: string;
  UnitName: string;
  Position: string;
}
