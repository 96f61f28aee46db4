import { Pipe, inject, type PipeTransform } from '@angular/core';
import { PinyinService } from './pinyin.service';

/**
 * `rows | searchFilter: search : ['name', 'aliasName']` keeps the records found by one of the fields, and parents of
 * which a child is found; their other children are marked `hidden`. Filters again only when an argument is another
 * object, so give it a new list after a change.
 */
@Pipe({ name: 'searchFilter' })
export class SearchFilterPipe implements PipeTransform {
  private readonly py = inject(PinyinService);

  transform<T extends object>(
    list: readonly T[] | null | undefined,
    text?: string,
    fields: readonly string[] = ['name'],
    limit?: number,
  ): T[] {
    const records = (list ?? []) as T[];
    if (!text) {
      records.forEach(showChildren);
      return limit ? records.slice(0, limit) : records;
    }
    const found = records.filter((record) => {
      if (this.filterChildren(record, fields, text)) return true;
      if (!this.filter(record, fields, text)) return false;
      showChildren(record);
      return true;
    });
    return limit ? found.slice(0, limit) : found;
  }

  /** The first field by which the record is found. */
  filter(record: object, fields: readonly string[], text: string): string | undefined {
    return fields.find((field) => this.py.matches((record as Record<string, unknown>)[field], text));
  }

  private filterChildren(record: object, fields: readonly string[], text: string): boolean {
    let isFound = false;
    for (const child of childrenOf(record)) {
      child.hidden = !this.filter(child, fields, text);
      isFound ||= !child.hidden;
    }
    return isFound;
  }
}

function showChildren(record: object): void {
  for (const child of childrenOf(record)) child.hidden = false;
}

function childrenOf(record: object): { hidden?: boolean }[] {
  return (record as { children?: { hidden?: boolean }[] }).children ?? [];
}
