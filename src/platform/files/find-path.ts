/** The path that is named without its extension. */
export function findPath(paths: Iterable<string>, path: string): string | undefined {
  for (const candidate of paths) if (candidate === path || candidate.startsWith(`${path}.`)) return candidate;
  return undefined;
}
