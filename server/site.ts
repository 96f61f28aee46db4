/**
 * The records of one running server. A list of records is a function that makes it; `site.get(messages)`
 * calls it once and keeps what it made, so every server starts afresh.
 */
export class Site {
  private readonly made = new Map<unknown, unknown>();

  get<Records>(make: (site: Site) => Records): Records {
    if (!this.made.has(make)) this.made.set(make, make(this));
    return this.made.get(make) as Records;
  }
}
