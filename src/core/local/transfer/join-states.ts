type Row = Record<string, any>;

/** What both sides have changed since, each in its own way. */
export interface Dispute {
  /** The field in which they differ, and the innermost record that has it. */
  field: string;
  of: Row;
  mine: unknown;
  theirs: unknown;
}

/**
 * Joins what this phone and others have made of a record since it was begun here. What only one side has changed, added
 * or removed is taken from that side; what one has emptied or removed and the other has changed stays. Where both changed
 * the same thing, `mine` holds, and the dispute is told. A field that this phone leaves out of its record stays out, and
 * one that the server does not tell is as it was.
 *
 * Lists of records are joined by their keys, other lists count as one value. Without `begun` the record is new on both
 * sides. Of the states that were `sent` since without an answer, the server may have had any or none.
 */
export function joinStates<T extends object>(
  begun: T | undefined,
  mine: T,
  theirs: T,
  keyOf: (row: any) => unknown = ({ id }) => id,
  sent: T[] = [],
): { row: T; disputes: Dispute[] } {
  const disputes: Dispute[] = [];

  function join(field: string, of: Row, states: any[]): any {
    const [mine, theirs, ...before] = states;
    if (isSame(mine, theirs) || before.some((state) => isSame(theirs, state))) return mine;
    if (before.every((state) => isSame(mine, state)) || isEmpty(mine)) return theirs;
    if (isEmpty(theirs)) return mine;
    if (isRecord(mine) && isRecord(theirs) && isSame(keyOf(mine), keyOf(theirs))) return fields(states);
    const lists = states.map((list) => list || []);
    if (lists.every(isKeyed)) return rows(field, of, lists);
    disputes.push({ field, of, mine, theirs });
    return mine;
  }

  function fields(states: (Row | undefined)[]): Row {
    const [mine, theirs, ...before] = states.map((state) => state ?? {});
    const isLeftOut = (field: string) => mine[field] === undefined && before.some((state) => !isEmpty(state[field]));
    const names = Object.keys({ ...mine, ...theirs }).filter((field) => !isLeftOut(field));
    const valuesOf = (field: string) => [mine, theirs, ...before].map((state) => state[field]);
    const joined = (field: string) => (theirs[field] === undefined ? mine[field] : join(field, mine, valuesOf(field)));
    return Object.fromEntries(names.map((field) => [field, joined(field)]));
  }

  function rows(field: string, of: Row, lists: Row[][]): Row[] {
    const states = lists.map((list) => new Map(list.map((row) => [String(keyOf(row)), row])));
    const [mine, theirs] = states;
    const keys = new Set([...theirs.keys(), ...mine.keys()]);
    const rowsOf = (key: string) => states.map((state) => state.get(key));
    return [...keys].flatMap((key) => join(field, of, rowsOf(key)) ?? []);
  }

  function isKeyed(list: unknown): boolean {
    return Array.isArray(list) && list.every((row) => isRecord(row) && !isEmpty(keyOf(row)));
  }

  return { row: fields([mine, theirs, begun, ...sent]) as T, disputes };
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === '' || isEmptyList(value);
const isEmptyList = (value: unknown) => Array.isArray(value) && !value.length;
const isRecord = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value);

/** Who wrote a row, and when: the server notes it with every upload, which may have changed nothing. */
const AUTHORSHIP = /^(creat(or|ion)|lastModif)/;

/** As the servers see it: 2 is "2", and a missing field is an empty one. */
function isSame(one: any, other: any): boolean {
  if (isEmpty(one) || isEmpty(other)) return isEmpty(one) && isEmpty(other);
  if (typeof one !== 'object' || typeof other !== 'object') return String(one) === String(other);
  return Object.keys({ ...one, ...other }).every((field) => AUTHORSHIP.test(field) || isSame(one[field], other[field]));
}
