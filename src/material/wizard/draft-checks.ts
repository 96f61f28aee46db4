import { CheckType, MaterialResult, SupplyType, type ApproachDetail } from '@app/api/v2/materials/material.model';
import { isRequired, type MaterialConfig } from '../store/material-config';
import { optionGroup } from '../store/photo-groups';
import { handlings, linesOf } from '../store/result-rules';
import type { MaterialDraft } from './material-draft';

export const Step = { Basics: 1, Materials: 2, Photos: 3, Results: 4 } as const;

type Tests = [fails: unknown, text: string][];

const failed = (tests: Tests) => tests.filter(([fails]) => fails).map(([, text]) => text);

/** The keypad can also leave a sign or a point alone, and a number below 0. */
const isQuantity = (value: unknown) => Number.parseFloat(String(value)) >= 0;

const lacksModels = ({ rows }: MaterialDraft) => rows.some(({ approachDetails }) => !approachDetails.length);

/** Where none is needed the field may be empty, but holds nothing other than a quantity. */
const lacksHandledNumber = (line: ApproachDetail, { role }: MaterialDraft, isNeeded: unknown) =>
  handlings[line[role.own.status]!] && (isNeeded || line.receiveNumber) && !isQuantity(line.receiveNumber);

/** What keeps the record from being put aside. */
export function stagingRefusal({ material, rows }: MaterialDraft): string | undefined {
  if (!material) return '请选择材料类型！';
  return rows.length ? undefined : '请选择品牌！';
}

/** What keeps the user from a step, be it a later or an earlier one. */
export function stepRefusal(draft: MaterialDraft, config: MaterialConfig, step: number): string | undefined {
  const [refusal] = failed([
    [step > Step.Materials && lacksModels(draft), '请添加规格型号！'],
    [config.showSuperSelect && !draft.data.superId, '请选择监理验收人！'],
  ]);
  return stagingRefusal(draft) ?? refusal;
}

/** All that a record lacks before it is handed in. `groups` are those in which the phone has photos. */
export function missingInEntry(draft: MaterialDraft, config: MaterialConfig, groups: string[]): string[] {
  const { data, rows, role } = draft;
  const lines = linesOf(data);
  const photos: Tests = (config.phopts ?? []).map((option) => [
    isRequired(option, data.supplyType) && !groups.includes(optionGroup(data.id, option.type)),
    `${option.name}未上传`,
  ]);
  return failed([
    [!rows[0]?.unit, '计量单位未选择'],
    [Number(data.supplyType) !== SupplyType.Developer && !data.unitId && !config.hiddenSupply, '供货方未选择'],
    [!data.approachDate, '进场时间未选择'],
    [!data.sourceId && rows.some(({ brandName }) => !brandName), '验收材料未选择品牌'],
    [rows.some(({ unit }) => !unit), '验收材料未选择计量单位'],
    [lacksModels(draft), '验收材料未选择规格型号'],
    [lines.some(({ number }) => !isQuantity(number)), '验收材料未输入数量'],
    [lines.some((line) => lacksHandledNumber(line, draft, config.showHandledNum)), '处理数量未输入'],
    ...photos,
    [lines.some((line) => !line[role.own.status]), '验收结果未选择'],
  ]);
}

/** The first thing that a downloaded record lacks. Of a line that was closed before, the acceptor can change nothing. */
export function missingInReview(draft: MaterialDraft, config: MaterialConfig): string[] {
  const { accepts, own } = draft.role;
  const some = (test: (line: ApproachDetail, result: number) => unknown) =>
    linesOf(draft.data).some((line) => test(line, Number(line[own.status])));
  const { Testing, Reported, Fail } = MaterialResult;
  const needsNumber = ({ checkType }: ApproachDetail) => config.showHandledNum && Number(checkType) === CheckType.First;
  const tests: Tests = accepts
    ? [
        [some(({ isHandleStatus }, result) => isHandleStatus === Testing && result === Reported), '请选择验收结果'],
        [some((line) => line.isHandleStatus && lacksHandledNumber(line, draft, needsNumber(line))), '处理数量未输入'],
      ]
    : [
        [some((_, result) => !result), '请选择验收结果'],
        [some((_, result) => result === Fail), '请选择处理方式'],
      ];
  return failed(tests).slice(0, 1);
}
