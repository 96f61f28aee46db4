export type MeasuringParty = 'main' | 'super' | 'project' | 'area' | 'city' | 'region' | 'group' | 'third';
export type InspectingParty = 'main' | 'super' | 'project' | 'company' | 'party';

/** What each party found in a project. The number of points has two names. Rates are 0 to 1. */
export type PartyFigures = Partial<
  Record<
    `${MeasuringParty}${'Total_PointNum' | 'TotalPointNum' | 'PassRate'}` | `${InspectingParty}${'Num' | 'CloseNum'}`,
    number
  >
>;

interface Totals<Child> {
  enterpriseName?: string;
  name?: string;
  point?: number;
  /** The pass rate. */
  value?: number;
  problemNum?: number;
  problemCloseNum?: number;
  children?: Child[];
}

/** A project's only child is the record of its parties. */
export type ProjectTotals = Totals<PartyFigures>;

/** A regional company with its companies and their projects. */
export type PartyTotalsRow = Totals<Totals<ProjectTotals>>;

/** Of all parties together and of each, from 0 to 100. */
export interface Scores {
  value?: number;
  main?: number;
  super?: number;
  party?: number;
}

export interface ScoreRow extends Scores {
  child?: ScoreRow[];
  /** Takes the place of `child`. */
  child2?: ScoreRow[];
}

export interface ComparedRegion extends Omit<Scores, 'value'> {
  name: string;
  total?: number;
  child?: ScoreRow[];
}

export interface ScoreHeading {
  name: string;
  children?: ScoreHeading[];
  /** Takes the place of `children`. */
  children2?: ScoreHeading[];
}

/** Rows and headings belong together by their positions, both read depth first. */
export interface RegionComparison {
  list?: ComparedRegion[];
  headings?: ScoreHeading[];
}
