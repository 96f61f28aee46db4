import { BatchType } from '../../src/api/v2/checks/batch.model';
import { LocalBiz1MeasurePackages } from '../../src/measure/store/local-biz1-measure-packages';
import { LocalBiz512MeasurePackages } from '../../src/measure/store/local-biz512-measure-packages';
import { LocalBiz512Packages } from '../../src/measure/store/local-biz512-packages';
import { LocalDailyCheckPackages } from '../../src/measure/store/local-daily-check-packages';
import { LocalBiz256ProblemPackages } from '../../src/problem/store/local-biz256-problem-packages';
import { LocalBiz512ProblemPackages } from '../../src/problem/store/local-biz512-problem-packages';
import { LocalBiz524288Packages } from '../../src/safety/equipment/store/local-biz524288-packages';
import { LocalSixPercentPackages } from '../../src/safety/six-percent/local-six-percent-packages';
import { LocalBizTypePackages } from '../../src/safety/three-level/local-biz-type-packages';
import type { Store } from './store.model';
import { actions } from './stores/actions';
import { checks } from './stores/checks';
import { dangerousUpdates, dismantling } from './stores/dangerous';
import { documentClosure } from './stores/document-closure';
import { evaluation } from './stores/evaluation';
import { chipBindings, hazardChecks } from './stores/hazards';
import { imageProgress } from './stores/image-progress';
import { materials } from './stores/materials';
import { measurements } from './stores/measurements';
import { education } from './stores/morning-meetings';
import { partAcceptance } from './stores/part-acceptance';
import { presetPoints } from './stores/preset-points';
import { procedureAcceptance } from './stores/procedure-acceptance';
import { rectification } from './stores/rectification';
import { scoring } from './stores/scoring';
import { specialCheck } from './stores/special-check';

/** One line for each store. Git merges this file by keeping both sides' lines, so an entry stays on one line. */
export const stores: Record<string, Store> = {
  'actions as a list': actions('as a list'),
  'actions one by one': actions('one by one'),
  'actual measurement': measurements(LocalBiz1MeasurePackages),
  'daily check': measurements(LocalDailyCheckPackages),
  'contractor monthly inspection': checks(LocalBizTypePackages, BatchType.ContractorMonthlyCheck),
  'daily inspection': checks(LocalBizTypePackages, BatchType.DailySafetyCheck),
  'daily problems': checks(LocalBiz256ProblemPackages),
  'dangerous sub-projects': dangerousUpdates,
  'dismantled machines': dismantling,
  'developer monthly inspection': checks(LocalBizTypePackages, BatchType.DeveloperMonthlyCheck),
  'document closure': documentClosure,
  'equipment acceptance': checks(LocalBiz524288Packages),
  'image progress': imageProgress,
  materials,
  evaluation,
  'monthly scoring': scoring,
  'hazards: bindings': chipBindings,
  'hazards: checks': hazardChecks,
  'monthly safety inspection': checks(LocalBiz512Packages),
  patrol: checks(LocalBizTypePackages, BatchType.Patrol),
  'picket check': checks(LocalBizTypePackages, BatchType.PicketCheck),
  'pre-shift education': education,
  'preset points': presetPoints,
  'procedure acceptance': procedureAcceptance,
  'rectification: actions': rectification('action'),
  'rectification: assignments': rectification('assignment'),
  'safety acceptance of parts': partAcceptance,
  'safety measurement': { ...measurements(LocalBiz512MeasurePackages), besides: checks(LocalBiz512ProblemPackages) },
  'safety problems': { ...checks(LocalBiz512ProblemPackages), besides: checks(LocalBiz512MeasurePackages) },
  'weekly inspection': checks(LocalBizTypePackages, BatchType.WeeklySafetyCheck),
  'six-100% check': checks(LocalSixPercentPackages),
  'special check': specialCheck,
};
