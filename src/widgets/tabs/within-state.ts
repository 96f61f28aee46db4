/** The records of a tab whose state is a set of bits: those with no bit outside it. State 0 holds them all. */
export function withinState<Item>(
  items: readonly Item[],
  state: number | null | undefined,
  stateOf: (item: Item) => number,
): Item[] {
  return items.filter((item) => !state || (state | stateOf(item)) === state);
}
