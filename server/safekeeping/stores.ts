import { BatchType } from '../../src/api/v2/batch.model';
import { LocalBiz1MeasurePackages } from '../../src/core/local/modules/local-biz1-measure-packages';
import { LocalBiz256ProblemPackages } from '../../src/core/local/modules/local-biz256-problem-packages';
import { LocalBiz512Packages } from '../../src/core/local/modules/local-biz512-packages';
import { LocalBiz512ProblemPackages } from '../../src/core/local/modules/local-biz512-problem-packages';
import { LocalBiz16384Packages } from '../../src/core/local/modules/local-biz16384-packages';
import { LocalBiz524288Packages } from '../../src/core/local/modules/local-biz524288-packages';
import { LocalBizTypePackages } from '../../src/core/local/modules/local-biz-type-packages';
import { LocalDailyCheckPackages } from '../../src/core/local/modules/local-daily-check-packages';
import { LocalBiz512MeasurePackages } from '../../src/measure/packages/local-biz512-measure-packages';
import { LocalSixPercentPackages } from '../../src/safety/six-percent/local-six-percent-packages';
import { actions } from './actions';
import { checks } from './checks';
import { dangerousUpdates, dismantling } from './dangerous';
import { documentClosure } from './document-closure';
import { imageProgress } from './image-progress';
import { materials } from './materials';
import { education } from './morning-meetings';
import { evaluation } from './evaluation';
import { scoring } from './scoring';
import { chipBindings, hazardChecks } from './hazards';
import { rectification } from './rectification';
import { partAcceptance } from './part-acceptance';
import { presetPoints } from './preset-points';
import { specialCheck } from './special-check';
import type { Store } from './store.model';

/** One line for each store. Git merges this file by keeping both sides' lines, so an entry stays on one line. */
export const stores: Record<string, Store> = {
  'actions as a list': actions('as a list'),
  'actions one by one': actions('one by one'),
  'actual measurement': checks(LocalBiz1MeasurePackages),
  'daily check': checks(LocalDailyCheckPackages),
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
  'procedure acceptance': checks(LocalBiz16384Packages),
  'rectification: actions': rectification('action'),
  'rectification: assignments': rectification('assignment'),
  'safety acceptance of parts': partAcceptance,
  'safety measurement': checks(LocalBiz512MeasurePackages),
  'safety problems': checks(LocalBiz512ProblemPackages),
  'weekly inspection': checks(LocalBizTypePackages, BatchType.WeeklySafetyCheck),
  'six-100% check': checks(LocalSixPercentPackages),
  'special check': specialCheck,
};
