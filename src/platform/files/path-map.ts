/** What is known of files by their paths; each is also found without its extension, among thousands at once. */
export class PathMap<T> extends Map<string, T> {
  private readonly byName = new Map<string, Set<string>>();

  override set(path: string, value: T): this {
    const name = path.replace(/\.[^./]*$/, '');
    if (name !== path) this.byName.set(name, (this.byName.get(name) ?? new Set()).add(path));
    return super.set(path, value);
  }

  override delete(path: string): boolean {
    this.byName.get(path.replace(/\.[^./]*$/, ''))?.delete(path);
    return super.delete(path);
  }

  find(path: string): string | undefined {
    return this.has(path) ? path : this.byName.get(path)?.values().next().value;
  }
}
