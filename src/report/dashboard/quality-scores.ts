/*
 * Turns flat score records into a fixed row of four categories, and joins safe days to projects.
 * `categories` sets the order of the cells, and `findScore` fills each from the first record of
 * its type.
 */
import type { Region } from '@app/api/v2/organisation/region.model';
import type { QualityScoreRecord, SafeDayRecord, ScoreCategory } from '@app/api/v2/reports/quality-score.model';

export interface CategoryScore {
  name: string;
  /** One score. 0 counts as missing. */
  scores: number | null;
}

export interface QualityScoreSet {
  date: string;
  /** The composite score. */
  score: number | null;
  /** What it is composed of. */
  arr: CategoryScore[];
}

export interface ProjectRow extends Region {
  /** Its safe days. */
  timeDay?: number;
  type?: unknown;
  scores?: CategoryScore[];
}

const categories: [ScoreCategory, string][] = [
  ['totalscore', '质量综合'],
  ['antiseep', '渗漏防治'],
  ['exquisite', '精装修'],
  ['evaluation', '交付评估'],
];

/**
 * `??` keeps a score of 0; only a missing record or score becomes `null`.
 */
export const findScore = (bType: ScoreCategory, list: QualityScoreRecord[]) =>
  list.find((record) => record.bType === bType)?.score ?? null;

/** Out of the scores of several projects or buildings. */
export const scoresOf = (id: string, list: QualityScoreRecord[]) => list.filter((record) => record.id == id);

/**
 * The date is that of the first record, whatever its category, so the order of the list matters.
 */
export function scoreSet(list: QualityScoreRecord[]): QualityScoreSet | null {
  if (!list.length) return null;
  return {
    date: list[0].creationTime,
    score: findScore('totalscore', list),
    arr: categories.map(([bType, name]) => ({ name, scores: findScore(bType, list) })),
  };
}

/**
 * The last entry of a project wins, and `==` lets the id '7' meet a `bId` of 7. A project without
 * an entry is passed on as the same object.
 */
export function withSafeDays(projects: Region[], record: SafeDayRecord | null): ProjectRow[] {
  return projects.map((project) => {
    const entry = record?.childer?.findLast(({ bId }) => bId == project.id);
    return entry ? { ...project, timeDay: entry.timeDay, type: entry.type } : project;
  });
}

/**
 * 80 itself still reaches 'standard'; 79.9 doesn't.
 */
export const scoreMark = (score: number) => (score >= 80 ? 'standard' : 'unstandard');
