import type { CustomField } from '@app/api/v2/checks/library.model';

/** The fields of a library's own form, blank or filled in. A text that holds no list has none. */
export function readCustomForm(text?: string | null): CustomField[] {
  try {
    const fields = JSON.parse(text ?? '[]');
    return Array.isArray(fields) ? fields.filter(Boolean).map((field) => ({ ...field, type: Number(field.type) })) : [];
  } catch {
    return [];
  }
}
