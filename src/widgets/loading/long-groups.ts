/** A group of a long list, and how many rows stand before it. */
export type Placed<Group> = Group & { start: number };

/**
 * Lets `<more-rows #more>` cut a list of groups: one is there `@if (group.start < more.shown)`, with
 * `group.rows | slice: 0 : more.shown - group.start`.
 */
export function placed<Group>(groups: readonly Group[], rowsOf: (group: Group) => readonly unknown[]): Placed<Group>[] {
  let next = 0;
  return groups.map((group) => {
    const start = next;
    next += rowsOf(group).length;
    return { ...group, start };
  });
}
