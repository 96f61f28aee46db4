import type { PartnerMember } from './partner.model';

/** What a region is. Queries take a bit set of these. */
export const RegionType = {
  Project: 1,
  Stage: 2,
  Building: 4,
  Floor: 8,
  Room: 16,
  Section: 32,
  Basement: 64,
  Landscaping: 128,
  Pile: 256,
  Outdoor: 512,
  Road: 32768,
  Anchor: 524288,
  FoundationPit: 4194304,
  Municipal: 16777216,
} as const;

/** The works of a stage that a region picker offers. */
export const STAGE_WORKS =
  RegionType.Building | RegionType.Basement | RegionType.Landscaping | RegionType.Pile | RegionType.Outdoor;

/** The works without floors and rooms, where the place is picked on a map. */
export const PUBLIC_WORKS =
  RegionType.Basement | RegionType.Landscaping | RegionType.Pile | RegionType.Outdoor | RegionType.Anchor;

/** Those among them whose parts are numbered, and picked from a list. */
export const PILES_AND_PITS = RegionType.Pile | RegionType.Anchor | RegionType.FoundationPit;

/** Queries take a bit set of these. */
export const ProjectStatus = { NotStarted: 1, UnderConstruction: 2, Delivered: 4, Any: 4095 } as const;

/** A node of an enterprise's region tree: a project, a stage, a building, a floor, a room, … */
export interface Region {
  id: string;
  name: string;
  /** The short name, shown before `name`. */
  aliasName?: string;
  fullName?: string;
  regionType: number;
  parentId?: string;
  /** The id of the same project or stage in the system that it came from. */
  sourceId?: string;
  status?: number;
  /** 1 marks a public area (公区). */
  flags?: number;
  orderNo?: number;
  /** The floors built so far, of a building. */
  progres?: number;
  role?: number;
  property?: string | number;
  tags?: string;
  /** The regions below, of the types asked for. */
  children: Region[];
  members?: PartnerMember[];
  extend?: RegionExtension;
}

/** What is kept about a project or an engineering part beyond its place in the tree. */
export interface RegionExtension {
  /** Begins with the code of its district. */
  id?: string;
  status?: number;
  /** In degrees, the longitude first: "114.05,22.54". */
  latitudeAndLongitude?: string;
  address?: string;
  /** The workers back at work today, and those planned. */
  actualWorkNumber?: number;
  planWorkNumber?: number;
  /** Ids of work areas, joined by ",". */
  sectionList?: string;
  routeList?: string;
  /** 1: the project is reported as a whole and not by its engineering parts. */
  extends?: number;
}

export interface Project {
  id: string;
  name: string;
  aliasName?: string;
  enterpriseName?: string;
  regionType?: number;
  sourceId?: string;
  status: number;
  extends?: unknown;
  extend?: RegionExtension;
}

export interface ProblemCount {
  num: number;
}

/** A unit that takes part in an engineering, as documents are copied to it. */
export interface ProjectCompany {
  id: string;
  orgName: string;
}

/** A section (标段) and the regions that it holds. */
export interface Section {
  id: string;
  name?: string;
  sectionName?: string;
  regions: { regionId: string }[];
}

/** An image-progress record (形象进度) of a project. */
export interface SceneRecord {
  id: string;
  reportDate: string;
  phaseName: string;
  progressDescription?: string;
  regionId?: string;
  reportPerson?: string;
  enterpriseId?: string;
}
