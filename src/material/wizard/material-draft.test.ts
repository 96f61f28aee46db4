/*
 * Follows a material record from its first choices to what is handed in, testing the draft
 * together with the checks that read it. `begin()` starts a draft in the role of an enterprise
 * type, and `withLine()` gives it one line of brand A whose fields each case overwrites. Expected
 * messages are compared as arrays, so their order counts as well.
 */
import type { ApproachDetail, DeliveryNoteLine } from '@app/api/v2/materials/material.model';
import { Velmor } from '@app/core/velmor';
import { materialRole, type MaterialConfig } from '../store/material-config';
import { linesOf } from '../store/result-rules';
import { missingInEntry, missingInReview, stepRefusal } from './draft-checks';
import { MaterialDraft } from './material-draft';

/**
 * The keys 1 and 2 are enterprise types, each with the fields it writes: type 1 keeps its result
 * in `superStatus`, type 2 in `status`. With this `acceptanceRole`, type 2 is the one that
 * accepts.
 */
const config: MaterialConfig = {
  1: ['superId', 'superName', 'superDate', 'superStatus', 'superRemark'],
  2: ['mainId', 'mainName', 'mainDate', 'status', 'remark'],
  acceptanceRole: '2',
  showHandledNum: true,
  phopts: [{ type: 1, name: '合格证', requireOption1: 2 }],
};
const steel = { id: 'steel', name: '钢筋', unit: '吨' };

function begin(type = 2, note?: Partial<DeliveryNoteLine>[]) {
  Velmor.user = { id: 7, name: 'shigong', displayName: '陈志强' } as typeof Velmor.user;
  // With supply type 1 neither the supplier nor the photo is demanded, which keeps both out of the
  // cases that are about a single line.
  const head = { supplyType: 1, regionId: 'r', regionName: '一期' };
  return MaterialDraft.begin(head, materialRole(config, type)!, note as DeliveryNoteLine[]);
}

function withLine(line: Partial<ApproachDetail>, type = 2) {
  const draft = begin(type);
  draft.chooseMaterial(steel);
  draft.chooseBrands(['A']);
  draft.addModels(draft.rows[0], ['Φ12']);
  // Written directly onto the draft's own line, so that values such as '-3' reach the checks
  // unfiltered.
  Object.assign(linesOf(draft.data)[0], line);
  return draft;
}

it('makes a row for each material and brand of a delivery note', () => {
  const lines = [
    ['钢筋', 'A', 1],
    ['水泥', 'A', 2],
    ['钢筋', 'B', 3],
    ['钢筋', 'A', 4],
  ] as const;
  const { rows, material } = begin(
    2,
    lines.map(([materialName, brandName, number]) => ({
      invoiceId: 'FH1',
      materialId: 'steel',
      materialName,
      brandName,
      number,
    })),
  );
  expect(
    rows.map((row) => `${row.materialName} ${row.brandName} ${row.approachDetails.map((line) => line.actualNum)}`),
  ).toEqual(['钢筋 A 1,4', '钢筋 B 3', '水泥 A 2']);
  expect(material).toMatchObject({ id: '', name: '钢筋,水泥' });
});

// Adding Φ12 to A again makes no second line, and choosing a copy of the same material keeps the
// rows. C cannot become A, since A already has a row.
it('keeps the lines of a brand that stays, until another material is chosen', () => {
  const draft = withLine({ number: '5' });
  draft.choosePlaces(['1#楼', '2#楼']);
  draft.chooseBrands(['C', 'A']);
  draft.addModels(draft.rows[1], ['Φ12']);
  draft.chooseMaterial({ ...steel });
  expect(draft.changeBrand(draft.rows[0], 'A')).toBe(false);
  expect(draft.rows).toMatchObject([
    { brandName: 'C', unit: '吨', userBuilding: '1#楼,2#楼', approachDetails: [] },
    { brandName: 'A', approachDetails: [{ number: '5' }] },
  ]);
  // C has no models yet, which step 2 allows and step 3 does not.
  expect([2, 3].map((step) => stepRefusal(draft, config, step))).toEqual([undefined, '请添加规格型号！']);

  draft.chooseBrands(['C']);
  draft.choosePlaces(['3#楼']);
  draft.chooseBrands(['C', 'A']);
  // A was away while the place changed: it returns with its old line but with the new place.
  expect(draft.rows[1]).toMatchObject({ userBuilding: '3#楼', approachDetails: [{ number: '5' }] });

  draft.chooseMaterial({ id: 'cement', name: '水泥', unit: '吨,袋' });
  // 钢筋 has one unit, which was filled in by itself; 水泥 offers two, so none is set, and the rows of
  // the former material are gone.
  expect([draft.entry.unit, stepRefusal(draft, config, 1)]).toEqual(['', '请选择品牌！']);
});

// 0 is a quantity, while '' and '.' parse to NaN and '-3' is below 0. The line with '.' has no
// status either, hence two messages.
it.each<[Partial<ApproachDetail>, string[]]>([
  [{ number: 0, status: 1 }, []],
  [{ number: '', status: 2 }, ['验收材料未输入数量']],
  [{ number: '-3', status: 1 }, ['验收材料未输入数量']],
  [{ number: '.' }, ['验收材料未输入数量', '验收结果未选择']],
  [{ number: '5', status: 64 }, ['处理数量未输入']],
  [{ number: '5', status: 8, receiveNumber: '2' }, []],
])('finds that a new line %j lacks %j', (line, missing) => {
  expect(missingInEntry(withLine(line), config, [])).toEqual(missing);
});

it('asks for supplier and photos by the supply type', () => {
  const draft = withLine({ number: 1, status: 1 });
  draft.chooseSupplyType(2);
  // The name of a photo group contains the record's id, so a photo of another record does not
  // count.
  expect(missingInEntry(draft, config, ['other-options-1'])).toEqual(['供货方未选择', '合格证未上传']);
  expect(missingInEntry(draft, { ...config, hiddenSupply: true }, [`${draft.data.id}-options-1`])).toEqual([]);
});

// The third and fourth cases differ in `isHandleStatus`: without it the line was closed before,
// and no quantity is demanded. With `checkType` 2 the quantity may be absent, yet '-3' is still
// refused.
it.each<[number, Partial<ApproachDetail>, string[]]>([
  [2, { isHandleStatus: 32, status: 256 }, ['请选择验收结果']],
  [2, { isHandleStatus: 32, status: 32 }, []],
  [2, { isHandleStatus: 2, checkType: 1, status: 8 }, ['处理数量未输入']],
  [2, { checkType: 1, status: 8 }, []],
  [2, { isHandleStatus: 32, checkType: 2, status: 8 }, []],
  [2, { isHandleStatus: 32, checkType: 2, status: 8, receiveNumber: '-3' }, ['处理数量未输入']],
  [1, { status: 1 }, ['请选择验收结果']],
  [1, { superStatus: 2 }, ['请选择处理方式']],
])('finds that for enterprise type %s the review of %j lacks %j', (type, line, missing) => {
  expect(missingInReview(withLine(line, type), config)).toEqual(missing);
});

// Status 1 drops quantity and note, 2 keeps the note alone and 8 keeps both. When `isAdd` is
// false, a line without `isHandleStatus` is handed in as it was.
it.each<[string, boolean, Partial<ApproachDetail>, unknown[]]>([
  ['has passed after all', true, { status: 1 }, [undefined, undefined]],
  ['has passed its test after all', false, { status: 1, isHandleStatus: 32 }, [undefined, undefined]],
  ['has failed and is no longer handled', true, { status: 2 }, [undefined, '锈蚀']],
  ['is handled', true, { status: 8 }, ['2', '锈蚀']],
  ['was closed before its download', false, { status: 1 }, ['2', '锈蚀']],
])('hands in the quantity and the note of a line that %s', (_, isAdd, line, handedIn) => {
  const [{ receiveNumber, remark }] = linesOf(
    withLine({ receiveNumber: '2', remark: '锈蚀', ...line }).finished(isAdd),
  );
  expect([receiveNumber, remark]).toEqual(handedIn);
});

it.each<[MaterialConfig['acceptanceRole'], number | undefined]>([
  [2, undefined],
  ['any', 8],
])('sums up the results of supervision only where it accepts: acceptanceRole %s', (acceptanceRole, status) => {
  const { data } = withLine({ status: 1, superStatus: 8 });
  // Reopens the same data in the role of type 1. If that role accepts, the row takes 8 from
  // `superStatus`, not 1 from `status`; otherwise its status stays undefined.
  const draft = MaterialDraft.of(data, materialRole({ ...config, acceptanceRole }, 1)!);
  expect(draft.finished(false).materialAcceptance[0].status).toBe(status);
});
