/** What a stored text holds; nothing when there is none or it can't be read. */
export function readJson(text?: string | null): any {
  try {
    return JSON.parse(text ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** The list that a stored text holds; an empty one when it holds something else. */
export function readList<Item>(text?: string | null): Item[] {
  const list = readJson(text);
  return Array.isArray(list) ? list : [];
}
