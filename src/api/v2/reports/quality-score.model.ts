export type ScoreCategory = 'totalscore' | 'antiseep' | 'exquisite' | 'evaluation';

export interface QualityScoreRecord {
  /** Whose score it is: an enterprise's, a project's or a building's. */
  id?: string | number;
  bType: ScoreCategory;
  /** Up to 100. */
  score: number;
  creationTime: string;
}

export interface SafeDayRecord {
  timeDay?: number;
  /** Of the enterprise's projects. */
  childer?: { bId: string | number; timeDay: number; type?: unknown }[];
}

/** Whether a phase keeps to its node schedule or has lost a node. */
export const PhaseProgress = { Normal: 'Normal', Lost: 'Delay' } as const;

export interface PhaseEntry {
  name: string;
  periodId: string;
  periodName: string;
}
