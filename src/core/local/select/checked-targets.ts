import { map, of, tap, type Observable } from 'rxjs';
import type { LocalTable } from '../local-table';
import type { TaggedName } from './selection-path';

interface Tags {
  /** The tags of the targets and regions that have been accepted; nothing is tagged without them. */
  checkedTarget?: string;
  checkedRegion?: string;
}

/** Tags what the server has accepted already, as far as the pickers have asked for it. */
export class CheckedTargets {
  private ids: string[] = [];

  constructor(
    private readonly table: LocalTable<{ id: string }>,
    private readonly tags: Tags,
  ) {}

  /** Yields once it knows what has been accepted in a region. */
  ofRegion(regionId: string | undefined): Observable<unknown> {
    return regionId ? this.load((id) => id.startsWith(`${regionId}-`)) : of(null);
  }

  /** Yields once it knows where the targets have been accepted. */
  ofTargets(targets: { id: string }[] | undefined): Observable<unknown> {
    return targets?.length ? this.load((id) => targets.some((target) => id.endsWith(`-${target.id}`))) : of(null);
  }

  nameRegion({ id, name }: { id: string; name: string }): string | TaggedName {
    const tag = this.tags.checkedRegion;
    return tag && this.ids.some((one) => one.startsWith(`${id}-`)) ? { id, name, tag } : name;
  }

  nameTarget({ id, name }: { id: string; name: string }): string | TaggedName {
    const tag = this.tags.checkedTarget;
    return tag && this.ids.some((one) => one.endsWith(`-${id}`)) ? { id, name, tag } : name;
  }

  private load(test: (id: string) => boolean): Observable<unknown> {
    if (!this.tags.checkedTarget) return of(null);
    return this.table
      .findAll(({ id }) => test(id))
      .pipe(
        map((rows) => rows.map(({ id }) => id)),
        tap((ids) => (this.ids = ids)),
      );
  }
}
