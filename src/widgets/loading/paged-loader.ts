import { DestroyRef, inject } from '@angular/core';
import { EMPTY, type ObservableInput } from 'rxjs';
import type { Page } from '@app/api/v2/system/page.model';
import { Loader } from './loader';
import type { Refresher } from './pull-refresh.component';

/** Without a total, a part that is not full is the last. A server that counts pages wants `skip / limit + 1`. */
export type PartRequest<Row> = (skip: number, limit: number) => ObservableInput<Row[] | Page<Row>>;

/** An endless list, which the server answers in parts. `<load-state>` below its rows asks for the next part. */
export class PagedLoader<Row> extends Loader<Row[]> {
  /** Over all parts, where the server tells it. */
  total?: number;

  private next = 0;
  private asked = 0;

  constructor(
    private readonly requestPart: PartRequest<Row>,
    private readonly size: number,
    page: Pick<DestroyRef, 'onDestroy'>,
  ) {
    super(() => EMPTY, [], page);
  }

  override reload(pull?: Refresher): void {
    this.askFrom(0, pull);
  }

  override retry(): void {
    this.askFrom(this.asked);
  }

  override clear(): void {
    super.clear();
    this.hasMore = false;
    this.total = undefined;
  }

  more(): void {
    if (this.isReady && this.hasMore) this.askFrom(this.next);
  }

  private askFrom(skip: number, pull?: Refresher): void {
    this.asked = skip;
    const before = skip ? this.value : [];
    const take = (part: Row[] | Page<Row>) => {
      const rows = (Array.isArray(part) ? part : part?.items) ?? [];
      this.total = Array.isArray(part) ? undefined : part?.totalNum;
      this.value = [...before, ...rows];
      this.next = skip + this.size;
      // A server that doesn't page has sent them all at once.
      this.hasMore =
        this.total == null ? rows.length === this.size : Math.max(this.next, this.value.length) < this.total;
    };
    this.ask(() => this.requestPart(skip, this.size), take, pull);
  }
}

/** A field of a page: `readonly notices = pagedLoader((skip, limit) => this.api.push.query(…, skip, limit), 20)`. */
export function pagedLoader<Row>(request: PartRequest<Row>, size = 20): PagedLoader<Row> {
  return new PagedLoader(request, size, inject(DestroyRef));
}
