/*
 * Serialises three forms, whose fields all start from the defaults in `field`. A formula names
 * other fields in braces, so renaming a field means renaming it there too: 长(m) 4 and 宽(m) 2.5
 * give an area of 10.
 */
import type { LibraryExtendField } from '../../../src/api/v2/checks/batch.model';

const field = (name: string, more: Partial<LibraryExtendField> = {}): LibraryExtendField => ({
  name,
  type: 'number',
  formula: '',
  values: [],
  btype: 1,
  ...more,
});

/**
 * Returns only part of a field, to be spread beside `bind` or `extend`.
 */
const choice = (...options: string[]) => ({ type: 'field', values: options.map((value) => ({ value })) });

/**
 * Spelled like the option of 桩基类型; fields without `extend` belong to both types.
 */
const bored = { extend: ['灌注桩'] };
const driven = { extend: ['管桩'] };

/** The data of a pile, some of them for one type only. */
export const pileForm = JSON.stringify([
  field('桩号', { type: 'field', bind: 'name' }),
  field('桩基类型', { ...choice('灌注桩', '管桩'), bind: 'aliasName' }),
  field('桩机编号', { type: 'text' }),
  field('桩径(m)'),
  field('桩长(m)'),
  field('混凝土等级', { ...choice('C30', 'C35', 'C40'), ...bored }),
  field('灌注量(m³)', bored),
  field('充盈系数', { formula: '{灌注量(m³)} / (0.7854 * {桩径(m)} * {桩径(m)} * {桩长(m)})', ...bored }),
  field('终压力(kN)', driven),
]);

/** 检验批容量 */
export const batchSizeForm = JSON.stringify([
  field('模板类型', choice('木模板', '铝模板')),
  field('长(m)'),
  field('宽(m)'),
  field('面积(㎡)', { formula: '{长(m)} * {宽(m)}' }),
]);

export const waterproofingForm = JSON.stringify([field('面积(㎡)'), field('房间数')]);
