/*
 * Maps short business names to functions that load the class of a package list on demand and build
 * it for an api and an enterprise id. Each import() runs only when its function is called, so
 * reading this record loads none of those classes. Callers either open one entry by its key, as
 * findParams does, or go through all keys, as openPackageLists and UnsentRecordsService do.
 */
import type { Api } from '@app/api/api';
import type { GroupMember } from '@app/core/local/packages/local-group';
import type { LocalPackages } from '@app/core/local/packages/local-packages';

/**
 * The lists hold packages of different types, so `any` lets them share one record. A call builds a
 * new list object each time.
 */
type Opening = (api: Api, enterpriseId: string) => Promise<LocalPackages<any>>;

/**
 * Binds the type first and passes it as the third constructor argument: inspections(16) called
 * with (api, 'E') ends in new LocalBizTypePackages(api, 'E', 16). The threeLevel entries share
 * this one class and differ only in that number.
 */
const inspections =
  (type: number): Opening =>
  (...site) =>
    import('@app/safety/three-level/local-biz-type-packages').then((m) => new m.LocalBizTypePackages(...site, type));

/** The package lists of the businesses that record on the phone, by the names that the tiles' marks give them. */
export const packageLists: Record<string, Opening> = {
  // `site` is the pair of api and enterprise id, handed on to the constructor unchanged.
  b1: (...site) =>
    import('@app/measure/store/local-biz1-measure-packages').then((m) => new m.LocalBiz1MeasurePackages(...site)),
  b256: (...site) =>
    import('@app/problem/store/local-biz256-problem-packages').then((m) => new m.LocalBiz256ProblemPackages(...site)),
  b512: (...site) => import('@app/measure/store/local-biz512-packages').then((m) => new m.LocalBiz512Packages(...site)),
  b512Measure: (...site) =>
    import('@app/measure/store/local-biz512-measure-packages').then((m) => new m.LocalBiz512MeasurePackages(...site)),
  points: (...site) =>
    import('@app/measure/store/local-measure-point-packages').then((m) => new m.LocalMeasurePointPackages(...site)),
  sec: (...site) =>
    import('@app/safety/part-acceptance/local-security-acceptance-packages').then(
      (m) => new m.LocalSecurityAcceptancePackages(...site),
    ),
  securityPag: (...site) =>
    import('@app/safety/equipment/store/local-biz524288-packages').then((m) => new m.LocalBiz524288Packages(...site)),
  secMonth: (...site) =>
    import('@app/safety/scoring/local-sec-month-packages').then((m) => new m.LocalSecMonthPackages(...site)),
  seczx: (...site) =>
    import('@app/safety/special-check/local-special-check-packages').then(
      (m) => new m.LocalSpecialCheckPackages(...site),
    ),
  brc: (...site) =>
    import('@app/measure/store/local-daily-check-packages').then((m) => new m.LocalDailyCheckPackages(...site)),
  // The 'msg:item:click' event in package-events.ts looks this key up as a plain string. The
  // compiler would not notice a renamed key; the lookup would fail when the event arrives.
  bOffline: (...site) =>
    import('@app/core/problems/local-problem-packages').then((m) => new m.LocalProblemPackages(...site)),
  // Looked up by name too, for the 'measure:check:batch' event.
  b16384: (...site) =>
    import('@app/acceptance/store/local-biz16384-packages').then((m) => new m.LocalBiz16384Packages(...site)),
  dangerous: (...site) =>
    import('@app/dangerous/store/local-dangerous-packages').then((m) => new m.LocalDangerousPackages(...site)),
  hoisting: (...site) =>
    import('@app/dangerous/hoisting/local-hoisting-packages').then((m) => new m.LocalHoistingPackages(...site)),
  documentOff: (...site) =>
    import('@app/supervise/closure/local-document-off-packages').then((m) => new m.LocalDocumentOffPackages(...site)),
  scene: (...site) => import('@app/progress/scene/local-scene-packages').then((m) => new m.LocalScenePackages(...site)),
  threeLevel16: inspections(16),
  threeLevel64: inspections(64),
  threeLevel1048576: inspections(1048576),
  threeLevel2097152: inspections(2097152),
  threeLevel4194304: inspections(4194304),
  threeLevel8388608: inspections(8388608),
  edu: (...site) =>
    import('@app/safety/education/local-morning-conference-packages').then(
      (m) => new m.LocalMorningConferencePackages(...site),
    ),
  safetyEvaluation: (...site) =>
    import('@app/safety/evaluation/local-safety-evaluation-packages').then(
      (m) => new m.LocalSafetyEvaluationPackages(...site),
    ),
  sixPercent: (...site) =>
    import('@app/safety/six-percent/local-six-percent-packages').then((m) => new m.LocalSixPercentPackages(...site)),
  material: (...site) =>
    import('@app/material/store/local-material-packages').then((m) => new m.LocalMaterialPackages(...site)),
  danger: (...site) =>
    import('@app/safety/hazard/store/local-danger-packages').then((m) => new m.LocalDangerPackages(...site)),
};

/**
 * Opens all lists in parallel and returns them in the order of the record's keys. If one import or
 * constructor fails, the whole promise rejects, so a caller gets all lists or none.
 */
export function openPackageLists(api: Api, enterpriseId: string): Promise<GroupMember[]> {
  return Promise.all(
    Object.entries(packageLists).map(async ([property, open]) => ({ property, local: await open(api, enterpriseId) })),
  );
}
