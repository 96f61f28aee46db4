/** A deep copy of what JSON keeps of a record, many times faster than a round trip or `structuredClone`. */
export function copyRecord<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(copyRecord) as T;
  if (typeof (value as any).toJSON === 'function') return (value as any).toJSON();
  // The build makes a slow loop of a spread.
  const copy = Object.assign({}, value);
  for (const key in copy) {
    if (typeof copy[key] === 'object' && copy[key] !== null) copy[key] = copyRecord(copy[key]);
  }
  return copy;
}
