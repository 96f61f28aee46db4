/** The items that `selectIds`, ids joined by ",", names by one of the fields. */
export function preselected<Item extends object>(
  items: readonly Item[],
  selectIds: string | number | undefined,
  fields: readonly string[] = ['accountNumber', 'id'],
): Item[] {
  const ids = new Set(String(selectIds ?? '').split(','));
  ids.delete('');
  const isNamed = (value: unknown) => ids.has(String(value ?? ''));
  return items.filter((item) => fields.some((field) => isNamed((item as Record<string, unknown>)[field])));
}
