import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { FAILED, slotFields, type Party } from '@app/measure/checks/batch/party-slots';
import { percentText } from '@app/measure/checks/party-fields';
import { dayOf } from '@app/widgets/dates/date-range';

/** What a party's first check is called, and each further one. */
type CountWords = readonly [first: string, further: string];
export const ACCEPTS: CountWords = ['初验', '复验'];
export const SAMPLES: CountWords = ['抽查', '复抽'];
export const SELF_CHECKS: CountWords = ['自检', '自检'];

export interface PartyColumn {
  label: string;
  party: Party;
  words: CountWords;
}

/** A party's last check of a batch, in words. */
export interface PartyLine {
  label: string;
  result: string;
  isFailed: boolean;
  percent: string;
  date: string;
}

const NONE = '--';

export function partyLine(record: CoreBatchRecord, { label, party, words }: PartyColumn): PartyLine {
  const fields = slotFields(party);
  const [result, rate, date] = [record[fields.result], Number(record[fields.percent]), record[fields.date]];
  const isFailed = String(result) === FAILED;
  // A count of null is a first check; a record without the field tells of a further one.
  const word = words[Number(record[fields.times]) <= 1 ? 0 : 1];
  return {
    label,
    result: result ? word + (isFailed ? '不合格' : '合格') : NONE,
    isFailed,
    percent: rate > 0 ? percentText(rate) : NONE,
    date: dayOf(date),
  };
}

/** The parties of the lists that show all four side by side. */
export const fourParties = (partyName: string): PartyColumn[] => [
  { label: '施工方', party: 'main', words: SELF_CHECKS },
  { label: '监理', party: 'super', words: ACCEPTS },
  { label: partyName, party: 'partyA', words: SAMPLES },
  { label: '第三方', party: 'third', words: ACCEPTS },
];
