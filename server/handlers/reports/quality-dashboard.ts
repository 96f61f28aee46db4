/*
 * Answers the queries of a quality dashboard: phases by the state of their plan, scores by
 * category, and days without a safety problem. Scores go from a list of places through one call of
 * `checksIn` to a `tally` for each category. Safe days are worked out project by project, and the
 * enterprise takes the lowest. Where nothing was checked, the figure is left out and not reported
 * as zero.
 */
import dayjs from 'dayjs';
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { ProjectStatus } from '../../../src/api/v2/organisation/region.model';
import {
  PhaseProgress,
  type QualityScoreRecord,
  type ScoreCategory,
} from '../../../src/api/v2/reports/quality-score.model';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { projectsOf, regions } from '../../site/base/regions';
import { hasLostNode } from '../../site/progress/plans';
import { checksIn, problemsIn, tally, type Check } from '../../site/reports/report-figures';

/**
 * Shared by two of the categories below, so that they agree on what a measurement is.
 */
const isMeasured = ({ batchType }: Check) => batchType === BatchType.Measurement;

/** A score is the share of passed points among these checks. */
const categories: Record<ScoreCategory, (check: Check) => boolean> = {
  totalscore: isMeasured,
  // Goes by words in the library's name, whatever the batch type among those in `QUALITY`. The
  // categories are tested independently, so one check can count in several of them.
  antiseep: ({ libraryName }) => /防水|渗漏/.test(libraryName),
  exquisite: ({ libraryName }) => /装修|抹灰|饰面|涂饰/.test(libraryName),
  evaluation: (check) => isMeasured(check) && check.party === 'third',
};
/**
 * Batch types are bit flags; joined like this, one call fetches the checks of both.
 */
const QUALITY = BatchType.Measurement | BatchType.ProcedureAcceptance;

/**
 * Pools the checks of all the places under one `id`, and gives up to one record for each category.
 */
function scoresOf(site: Site, id: string, places: { id: string }[]): QualityScoreRecord[] {
  // Without places the joined `regionIds` would be empty text, which names no region to narrow by.
  if (!places.length) return [];
  const regionIds = places.map((place) => place.id).join();
  const checks = checksIn(site, { enterpriseId: id, batchType: QUALITY, regionIds });
  return Object.entries(categories).flatMap(([bType, counts]) => {
    const counted = checks.filter(counts);
    const { rate } = tally(counted);
    // An undefined rate means there is nothing to score, so the category gets no record.
    if (rate === undefined) return [];
    // A rate of 0.85 becomes a score of 85. The time is that of the last check in the whole set,
    // so the records of one call share it even if their own checks are older.
    return { id, bType: bType as ScoreCategory, score: 100 * rate, creationTime: checks.at(-1)!.date };
  });
}

/** Since a safety inspection last found a problem, else since the first check of any kind. */
function safeDaysOf(site: Site, projectId: string): number | undefined {
  const scope = { enterpriseId: projectId, regionIds: projectId };
  // Takes the last problem but the first check, so it relies on both lists having the oldest
  // first.
  const since =
    problemsIn(site, { ...scope, batchType: BatchType.SafetyInspection }).at(-1)?.check ?? checksIn(site, scope)[0];
  // Both sides are cut to the start of the day, so calendar days are counted: a check late
  // yesterday evening gives 1 early this morning. Without any check the result stays undefined.
  return since && dayjs().startOf('day').diff(dayjs(since.date).startOf('day'), 'day');
}

/**
 * In the panel query, asking for `Normal` keeps the phases without a lost node, and any other
 * `DetailType` keeps those with one. Without a `TypeValue` the whole enterprise is meant.
 */
export default answers({
  'reports.panelUnifySummaryDetail': ({ enterpriseId, TypeValue = enterpriseId, DetailType }, { site }) =>
    projectsOf(site.get(regions), TypeValue)
      .filter(({ status }) => status === ProjectStatus.UnderConstruction)
      .flatMap(({ children }) => children)
      .filter((phase) => hasLostNode(site, phase.id) !== (DetailType === PhaseProgress.Normal))
      .map(({ id, name, fullName }) => ({ name: fullName!, periodId: id, periodName: name })),

  /** `below` asks for the scores of an enterprise's projects, or of the parts of a region. */
  'dashboard.qualityScores': ({ enterpriseId, id = enterpriseId, below }, { site }) => {
    // An id that is no region is taken as that of an enterprise, whose parts are its projects.
    const region = site.get(regions).find(id);
    const parts = region?.children ?? projectsOf(site.get(regions), id);
    // With `below` each part is scored alone under its own id. Otherwise the parts are pooled into
    // one set of scores under the id asked for.
    return below === 'true' ? parts.flatMap((part) => scoresOf(site, part.id, [part])) : scoresOf(site, id, parts);
  },

  /** An enterprise has been safe as long as all its projects have. */
  'dashboard.safeDays': ({ enterpriseId, id = enterpriseId }, { site }) => {
    // A project that was never checked is left out, so it cannot lower the figure of the
    // enterprise.
    const childer = projectsOf(site.get(regions), id).flatMap(({ id: bId, status: type }) => {
      const timeDay = safeDaysOf(site, bId);
      return timeDay === undefined ? [] : { bId, timeDay, type };
    });
    // Projects with 12, 3 and 40 days give 3. The test for an empty list is needed because
    // `Math.min` of nothing is Infinity.
    return childer.length ? { timeDay: Math.min(...childer.map(({ timeDay }) => timeDay)), childer } : null;
  },
});
