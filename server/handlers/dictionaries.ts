import type { DictionaryEntry } from '../../src/api/v2/enterprise.model';
import { answers } from '../handlers';

const numbered = (...values: string[]) => values.map((value, index) => ({ key: String(index + 1), value }));

/** The entries of the enterprise's data dictionary, by their type. */
const dictionaries: Record<number, DictionaryEntry[] | undefined> = {
  // Kinds of equipment
  2048: numbered('塔式起重机', '施工升降机', '物料提升机', '附着式升降脚手架', '高处作业吊篮'),
};

export default answers({
  'enterprises.dataDictionary': ({ type }) => dictionaries[Number(type)] ?? [],
});
