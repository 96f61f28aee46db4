/** What a stored text holds; nothing when there is none or it can't be read. */
export function readJson(text?: string | null): any {
  try {
    return JSON.parse(text ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}
