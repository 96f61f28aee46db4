/** The items that `selectIds`, ids joined by ",", names. Each id counts for the first of the fields that has it. */
export function preselected<Item extends object>(
  items: readonly Item[],
  selectIds: string | number | undefined,
  fields: readonly string[] = ['accountNumber', 'id'],
): Item[] {
  const named = (id: string, field: string) =>
    items.filter((item) => String((item as Record<string, unknown>)[field] ?? '') === id);
  const ids = String(selectIds ?? '').split(',');
  const found = new Set(
    ids.filter(Boolean).flatMap((id) => fields.map((field) => named(id, field)).find(({ length }) => length) ?? []),
  );
  return items.filter((item) => found.has(item));
}
