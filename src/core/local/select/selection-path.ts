/** What is chosen in a tree: for each level, from the top, the items chosen in it. */
export type SelectionPath<Item> = Item[][];

export interface TaggedName {
  id: string;
  name: string;
  tag: string;
}

/** The item chosen in the deepest level. */
export function selectedOf<Item>(path?: SelectionPath<Item>): Item | undefined {
  return path?.at(-1)?.[0];
}

/** The chosen item of the first level whose type is among the given ones. */
export function chosenOfType<Item extends { regionType: number }>(
  path: SelectionPath<Item> | undefined,
  types: number,
): Item | undefined {
  return path?.find(([first]) => first && first.regionType & types)?.[0];
}
