/*
 * Tests how a path becomes ids, what FilterTrees asks the server for, and how the panel treats its
 * selections. A fake Api answers at once and records its calls. The panel is built without its
 * template, so the tests call its hooks and handlers themselves.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { FilterTrees, type Place } from './filter-trees';
import { deepestIds } from './selection-path';
import { TargetRegionSelectComponent } from './target-region-select.component';

const [a, b, c] = ['a', 'b', 'c'].map((id) => ({ id, name: id }));

function server() {
  const regions = vi.fn((..._: unknown[]) => of([]));
  const categories = vi.fn((..._: unknown[]) => of([]));
  const api = { enterprises: { query: () => of([a]) }, regions: { query: regions }, libraries: { categories } };
  return { api: api as unknown as Api, regions, categories };
}

// An empty last level falls back to the one before it. `[[]]` has none before it and gives ''.
it.each([
  [[[a], [b, c]], 'b,c'],
  [[[a], [b], []], 'b'],
  [[[]], ''],
  [undefined, ''],
])('sends for the path %j the ids %j', (path, ids) => expect(deepestIds(path)).toBe(ids));

// The pair holds the status expected below `a`, then below `b`; undefined means that none is
// passed.
it.each([
  ['always', [2, 2]],
  ['never', [undefined, undefined]],
  ['underEnterprises', [2, undefined]],
] as const)('asks for what is under construction %s', (onlyActive, states) => {
  const { api, regions } = server();
  const trees = new FilterTrees(api, onlyActive);
  trees.placesBelow({ ...a, children: [] });
  // A region may come with regions inside, which makes it no enterprise.
  trees.placesBelow({ ...b, regionType: 2, children: [c as Place] });
  expect(regions.mock.calls.map(([, id, type, , status]) => [id, type, status])).toEqual([
    ['a', 1, states[0]],
    ['b', 964, states[1]],
  ]);
});

describe('the panel', () => {
  function open(variant: TargetRegionSelectComponent['variant'], mask: number) {
    // The config is shared and static, and has to stand before ngOnInit works out the variant's
    // rules.
    Velmor.config = new AppConfig();
    Velmor.config.set({
      'business:type': [1, 2, 4, 128].map((id) => ({ id, name: '' })),
      'problemoff:batchtype': mask,
    });
    const { api, categories } = server();
    TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: api }] });
    const panel = TestBed.runInInjectionContext(() => new TargetRegionSelectComponent());
    const answers: unknown[] = [];
    panel.selectComplelted.subscribe((answer) => answers.push(answer));
    // `Object.assign` returns the panel itself, so the variant is in place when ngOnInit reads it.
    Object.assign(panel, { variant }).ngOnInit();
    return { panel, answers, askedTypes: () => categories.mock.calls.map(([, type]) => type) };
  }

  // The last column counts the levels left in `targetsSelected`. With the mask 131 the first
  // request asks for 131; ticking the businesses 1 and 2 makes the next one ask for 1 + 2 = 3, and
  // the chosen library is dropped.
  it.each([
    ['ProblemStatisticsFilterPage', 0, [1], 1],
    ['ProblemOffReportFilterComponent', 0, [0], 1],
    ['ProblemOffReportFilterComponent', 131, [131, 3], 0],
    ['MeasureReportFilterPage', 131, [1], 1],
  ] as const)('%s with the mask %i asks for the libraries of %j', (variant, mask, types, librariesLeft) => {
    const { panel, askedTypes } = open(variant, mask);
    panel.targetsSelected = [[a]];
    if (panel.types.length) {
      panel.select(2);
      panel.typesSelected = [panel.types.slice(0, 2)];
    }
    panel.select(1);
    expect(askedTypes()).toEqual(types);
    expect(panel.targetsSelected).toHaveLength(librariesLeft);
  });

  it('leaves an answer alone while the user picks on, and returns to it when he cancels', () => {
    const { panel, answers } = open('ProblemOffReportFilterComponent', 131);
    panel.regionsSelected = [[a]];
    panel.selectOK();
    // Changes the level in place, as a tree does. Neither the emitted answer nor the confirmed
    // copy may share this array.
    panel.regionsSelected[0].push(b);
    panel.typesSelected = [panel.types];
    panel.selectCancel();
    panel.selectOK();
    // `types` is null because cancelling also drops the ticked businesses, which were never
    // confirmed.
    const answer = { region: [[a]], types: null };
    expect(answers).toEqual([answer, undefined, answer]);
  });
});
