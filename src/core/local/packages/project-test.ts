type Test = (projectId: string) => unknown;

/** The configuration names projects or their enterprises, as a list or joined by ","; the start-up may give a function. */
export function projectTest(value?: string | string[] | Test | null): Test | undefined {
  if (typeof value === 'function') return value;
  const ids = String(value ?? '').match(/[^,\s]+/g);
  return ids ? (projectId) => ids.some((id) => projectId.startsWith(id)) : undefined;
}
