/*
 * Answers routes for witness tests of materials and of concrete, each keyed by its method, path
 * and query names. The lists take the tests of one engineering, filter them by status and day, and
 * cut a page. The details get only a test's id, so they first derive the engineering from it with
 * engineeringOf and then search that engineering's tests; a record that is not found ends as a 404
 * in known.
 */
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { witnessLists } from '../../../src/material/witness/witness-lists';
import type { Call } from '../../call';
import { outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { regions } from '../../site/base/regions';
import { signedUrl } from '../../site/files';
import { concreteTestsOf, engineeringOf, materialTestsOf, reportsOf } from '../../site/quality/witness-tests';

const materialList = `GET /api/v2/enterprise/{server}/${witnessLists.material}?EngineeringId&Status&FromDate&ToDate&Skip&Limit`;
const concreteList = `GET /api/v2/enterprise/{server}/${witnessLists.concrete}?EngineeringId&Status&FromDate&ToDate&Skip&Limit`;

type Asked = Partial<Record<'EngineeringId' | 'Status' | 'FromDate' | 'ToDate' | 'Skip' | 'Limit', string>>;

function listed<Test extends { status?: number }>(tests: Test[], timeOf: (test: Test) => string, asked: Asked) {
  const found = tests.filter((test) => {
    // Days are compared as text, which needs times that begin with year, month and day. The cut to
    // ten characters makes the last day count in full: "2024-03-05 17:30" would sort after a
    // ToDate of "2024-03-05".
    const day = timeOf(test).slice(0, 10);
    // A missing bound falls back to the test's own day and so always holds. A test without a
    // status gives 0 and is dropped, even when no Status is asked.
    return test.status! & Number(asked.Status ?? -1) && day >= (asked.FromDate ?? day) && day <= (asked.ToDate ?? day);
  });
  return page(found, asked.Skip, asked.Limit);
}

function concreteTests(site: Site, engineeringId?: string) {
  // An engineering without a stage gives an empty list, not a refusal.
  const [stage] = site.get(regions).all((one) => one.regionType === RegionType.Stage && one.sourceId === engineeringId);
  return stage ? concreteTestsOf(stage) : [];
}

function known<Test>(test: Test | undefined): Test {
  if (!test) throw new Refusal(404, '检测记录不存在');
  return test;
}

/**
 * Either key finds the test, its `id` or its `bid`, because the routes below pass on different
 * ids.
 */
const materialTest = (id = '') =>
  known(materialTestsOf(engineeringOf(id)).find((test) => test.id === id || test.bid === id));

export const lists = outsideAnswers({
  // The day filter runs on checkDate here and on slDate for concrete.
  [materialList]: (asked: Asked) => listed(materialTestsOf(asked.EngineeringId!), (test) => test.checkDate!, asked),

  [concreteList]: (asked: Asked, { site }: Call) =>
    listed(concreteTests(site, asked.EngineeringId), (test) => test.slDate!, asked),
});

/**
 * Concrete tests need the site to find their stage, while material tests are found from the id
 * alone.
 */
export const details = outsideAnswers({
  'GET /api/v2/enterprise/{server}/Business/Material/GetMaterialSampleTestDetail/{id}': ({ id }, { site }) =>
    known(concreteTests(site, engineeringOf(id)).find((test) => test.id === id)),

  'GET /api/v2/enterprise/{server}/Business/Material/MaterialInspect/GetMaterialDetailAsync?detailId': ({
    detailId,
  }) => ({
    testReport: reportsOf(materialTest(detailId)),
  }),

  'GET /api/v2/sourceExtension/report/{server}/Material/QueryMaterialHN?id&LibId': ({ id }) => [
    { qrId: `${materialTest(id).qrCode}|1|3` },
  ],

  'GET /api/v2/enterprise/{server}/Business/Material/{bid}/Content/{id}/GetMaterialDetailByContentIdAsync': ({
    id,
  }) => [{ testReport: reportsOf(materialTest(id)) }],

  'GET /api/v2/enterprise/{server}/Business/Material/MaterialInspect/ConvertReportUrl?reportUrl': (
    { reportUrl },
    { origin },
  ) => {
    // Only the ending of the address is looked at. Each one that passes gets the same document,
    // signed for the caller's origin.
    if (!reportUrl?.endsWith('format=pdf')) throw new Refusal(404, '报告不存在');
    return signedUrl(origin, 'test-report.pdf');
  },
});
