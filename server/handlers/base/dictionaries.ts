import type { DictionaryEntry } from '../../../src/api/v2/organisation/enterprise.model';
import { answers } from '../../handlers';

const numbered = (...values: string[]) => values.map((value, index) => ({ key: String(index + 1), value }));

/** Each with an id, and with the line on which it lies. */
const onLines = (prefix: string, lines: Record<string, string[]>) =>
  Object.entries(lines)
    .flatMap(([remark, values]) => values.map((value) => ({ value, remark })))
    .map((entry, index) => ({ ...entry, key: String(index + 1), extend1: prefix + (index + 1) }));

/** The entries of the enterprise's data dictionary, by their type. */
const dictionaries: Record<number, DictionaryEntry[] | undefined> = {
  // Lines, their sections and their sites
  128: onLines('line', { '': ['滨江线', '望山线'] }),
  256: onLines('section', { 滨江线: ['滨江东至市民中心区间', '市民中心至北站区间'], 望山线: ['望山至东湖区间'] }),
  512: onLines('station', { 滨江线: ['滨江东站', '市民中心站', '北站'], 望山线: ['望山站', '东湖站'] }),
  // Kinds of equipment
  2048: numbered('塔式起重机', '施工升降机', '物料提升机', '附着式升降脚手架', '高处作业吊篮'),
};

export default answers({
  'enterprises.dataDictionary': ({ type }) => dictionaries[Number(type)] ?? [],
});
