/*
 * Runs the formula service through its three decisions: judging or removing a point, leaving a
 * marker, and adding a target to a selection. Tables of formula bits drive the real rules, and
 * many cases ask the current and the first version alike, because the two read flag 1, pass
 * markers and combined bits differently. Both services are taken from the injector anew before
 * each test.
 */
import { TestBed } from '@angular/core/testing';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { MeasureFormulaV1Service } from './measure-formula-v1.service';
import { MeasureFormulaService } from './measure-formula.service';

/**
 * The tolerance is "at most 5". No flags are set, which lets empty points stay in the current
 * version but not in the first.
 */
const target = (formula: number, rule: Partial<LibraryTarget> = {}): LibraryTarget => ({
  id: 'target',
  name: '平整度',
  formula,
  warpOperate: 2,
  warpValue: '5',
  ...rule,
});
/**
 * Points made here share one groupIndex and one marker id, so those passed together are judged as
 * one group unless a case overrides it.
 */
const point = (values: string[], more: Partial<TargetValuePoint> = {}) =>
  ({ values, result: 0, dataType: 1, groupIndex: 1, geomeryPointId: 'marker', ...more }) as TargetValuePoint;

let current: MeasureFormulaService;
let first: MeasureFormulaService;
beforeEach(() => {
  current = TestBed.inject(MeasureFormulaService);
  first = TestBed.inject(MeasureFormulaV1Service);
  // Only this one setting has a value; every other key reads as undefined.
  Velmor.config = { get: (key: string) => (key === 'check:formula:16' ? '2' : undefined) } as unknown as AppConfig;
});

describe('setResult', () => {
  // Judges only the first point; the others merely fill its group. The holder shares the points
  // array, so a removal empties that too and points[0] may be undefined afterwards.
  const judge = (service: MeasureFormulaService, rule: LibraryTarget, ...points: TargetValuePoint[]) => {
    const holder = { targetId: rule.id, values: points };
    const isRemoved = service.setResult(points[0], rule, holder, false, [holder], 1);
    return { isRemoved, left: holder.values.length, result: points[0]?.result };
  };

  // Combined bits: 36 is 4 + 32 and 72 is 8 + 64. Only filled slots count towards the minimum, so
  // 72 with "1" and an empty slot has one value and is removed.
  it.each([
    // formula, values, whether they are too few
    [36, [''], true],
    [36, ['1'], false],
    [72, ['1', ''], true],
    [72, ['1', '2'], false],
    [16, ['1', ''], true],
    [2, [''], false],
    [128, [''], false],
    [4096, [''], false],
    [32768, [''], false],
  ])('formula %d with %j: removed %s', (formula, values, isRemoved) => {
    const left = isRemoved ? 0 : 1;
    // Flag 1 forbids empty points in the current version and allows them in the first, so each
    // version is tried with both settings. Where they are allowed the minimum drops to 0 and
    // nothing is removed.
    expect(judge(current, target(formula, { flags: 1 }), point(values))).toMatchObject({ isRemoved, left });
    expect(judge(first, target(formula, { flags: 0 }), point(values))).toMatchObject({ isRemoved, left });
    expect(judge(current, target(formula, { flags: 0 }), point(values))).toMatchObject({ isRemoved: false, left: 1 });
    expect(judge(first, target(formula, { flags: 1 }), point(values))).toMatchObject({ isRemoved: false, left: 1 });
  });

  it('keeps the point that is being entered', () => {
    const empty = point(['']);
    const holder = { targetId: 'target', values: [empty] };
    const isRemoved = (marker: string, strict = false) =>
      current.setResult(empty, target(36, { flags: 1 }), holder, strict, [holder], 1, { id: marker });
    // The calls share one holder. The second takes the point out, and the third still answers
    // true, since the answer rests on the number of values and not on finding the point.
    expect([isRemoved('marker'), isRemoved('other')]).toEqual([false, true]);
    expect(isRemoved('marker', true)).toBe(true);
  });

  it('leaves alone what is not to be judged', () => {
    expect(judge(current, target(0), point(['99'])).result).toBe(0);
  });

  it.each([
    [['99', ''], 1],
    [['', ''], 0],
  ])('passes values that are only recorded: %j gives %d', (values, result) => {
    // The point starts with the opposite result, so that a row passes only if the result is really
    // written.
    expect(judge(current, target(65536), point(values, { result: 1 - result })).result).toBe(result);
  });

  it('keeps a pass marker out of the judgement of its group', () => {
    const marker = point(['well'], { result: 1 });
    const rule = target(36, { maxRate: 1 });
    expect(judge(current, rule, marker).result).toBe(1);
    // The spread 9 - 1 = 8 exceeds 5 even with the burst factor 1. The marker keeps its 1 in the
    // current version because it is left out of the group; in the first it is judged along with
    // the others.
    expect(judge(current, rule, point(['1']), point(['9']), marker).result).toBe(4);
    expect(marker.result).toBe(1);
    expect(judge(first, rule, point(['1']), point(['9']), marker).result).toBe(4);
    expect(marker.result).toBe(4);
  });

  it('judges a point by the secondary that it names', () => {
    const secondaries = [
      { name: '垂直度', warpOperate: 2, warpValue: '8', maxRate: 2 },
      { name: '平整度', warpOperate: 2, warpValue: '4' },
    ];
    for (const [formula, values] of [
      [2, ['7']],
      [64, ['10', '17']],
    ] as const) {
      // Both formulas judge a quantity of 7. It is within 8 for 垂直度; for 平整度 it exceeds 4 × 1.5 =
      // 6, the factor coming from the target; without a name it lies between 5 and 5 × 1.5 = 7.5.
      const rule = target(formula, { maxRate: 1.5, secondaries });
      const results = (service: MeasureFormulaService) =>
        ['垂直度', '平整度', '', '垂直度'].map(
          (description) => judge(service, rule, point([...values], { description })).result,
        );
      expect(results(current)).toEqual([1, 4, 2, 1]);
      expect(results(first)).toEqual([1, 4, 2, 1]);
      // The secondary's tolerance goes into a copy, so the shared target must come out unchanged;
      // the repeated first name above would also show a leftover.
      expect(rule.warpValue).toBe('5');
    }
  });
});

describe('checkLeave', () => {
  const STAY = { remove: false, confirm: false };
  const REMOVE = { remove: true, confirm: false };
  const ASK = { remove: false, confirm: true };
  const choice = { singleGroup2: '2/3' };
  // A design value of 0 is still a design value: the test is for a number, not for a truthy value.
  const design = { limitValue: 0 };

  type Row = [
    formula: number,
    values: string[],
    expected: object,
    expectedFull: object,
    rule?: Partial<LibraryTarget>,
    more?: Partial<TargetValuePoint>,
  ];
  // For 128 a lone "1" asks as long as the design value is missing, and stays once limitValue or a
  // merged description such as "宽|高" supplies it. With a choice of counts, 8 asks about the empty
  // third slot that it otherwise accepts.
  it.each<Row>([
    // formula, values, what happens, what happens when points must be complete
    [1, [''], STAY, STAY],
    [2, ['', ''], STAY, STAY],
    [16, ['', ''], STAY, REMOVE],
    [16, ['1', ''], STAY, STAY],
    [16, ['1', ''], STAY, ASK, choice],
    [4, [''], REMOVE, REMOVE],
    [32, [''], ASK, ASK],
    [32, ['1'], STAY, STAY],
    [8, ['', '', ''], STAY, ASK],
    [8, ['1', '', ''], ASK, ASK],
    [8, ['1', '2', ''], STAY, STAY],
    [8, ['1', '2', ''], ASK, ASK, choice],
    [128, [''], STAY, ASK],
    [128, ['1'], ASK, ASK],
    [128, ['1'], STAY, STAY, {}, design],
    [128, ['1'], ASK, ASK, {}, { description: '宽|高' }],
    [256, ['1', ''], ASK, ASK, {}, design],
    [4096, ['10', '1'], STAY, STAY, {}, { description: '宽|高' }],
    [512, [''], STAY, STAY],
    [2048, [''], ASK, ASK],
    [16384, ['', ''], ASK, ASK],
    [32768, ['1'], STAY, STAY],
    [65536, [''], STAY, STAY],
  ])('formula %d with %j: %j, or %j', (formula, values, expected, expectedFull, rule = {}, more = {}) => {
    const inputs = [{ target: target(formula, { flags: 1, ...rule }), values: [point(values, more)] }];
    const marker = { id: 'marker' };
    expect(current.checkLeave(inputs, marker, formula, false)).toEqual(expected);
    expect(current.checkLeave(inputs, marker, formula, true)).toEqual(expectedFull);
    // The same flag 1 allows empty points in the first version, so no rule is consulted there.
    expect(first.checkLeave(inputs, marker, formula, true)).toEqual(STAY);
  });
});

describe('canAddSelectedTarget', () => {
  it.each([
    // formula, how many targets go together
    [1, 9],
    [2, 4],
    [4, 1],
    [64, 4],
    [128, 1],
    [256, 3],
    [1024, 2],
    [2048, 1],
    [4096, 3],
    [16384, 2],
    [32768, 1],
    [65536, 0],
  ])('formula %d: %d together', (formula, together) => {
    const selected: LibraryTarget[] = [];
    // The loop itself stops at 9, so that row means nine or more. No rule serves 65536, hence 0.
    while (selected.length < 9 && current.canAddSelectedTarget(selected, formula, target(formula))) {
      selected.push(target(formula));
    }
    expect(selected.length).toBe(together);
  });

  it('measures merged secondaries alone', () => {
    const plain = target(2);
    const merged = target(2, { childMerge: 1, secondaries: [{ name: '宽' }] });
    expect(current.canAddSelectedTarget([], 2, merged)).toBe(true);
    expect(current.canAddSelectedTarget([plain], 2, merged)).toBe(false);
    expect(current.canAddSelectedTarget([merged], 2, plain)).toBe(false);
    // The rule comes from the formula passed in, not from the targets' own; that of 4096 does not
    // ask for merged targets to be alone.
    expect(current.canAddSelectedTarget([merged], 4096, merged)).toBe(true);
  });

  it('takes the rule of the last or the first formula bit', () => {
    // 6 is 2 + 4. The last rule, for 4, takes one target at a time; the first, for 2, takes four.
    expect(current.canAddSelectedTarget([target(6)], 6, target(6))).toBe(false);
    expect(first.canAddSelectedTarget([target(6)], 6, target(6))).toBe(true);
  });
});
