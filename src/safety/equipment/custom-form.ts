import type { CustomField } from '@app/api/v2/checks/library.model';
import { readList } from '@app/core/values/read-json';

/** The fields of a library's own form, blank or filled in. A text that holds no list has none. */
export function readCustomForm(text?: string | null): CustomField[] {
  return readList<CustomField>(text)
    .filter(Boolean)
    .map((field) => ({ ...field, type: Number(field.type) }));
}
