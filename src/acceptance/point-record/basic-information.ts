/*
 * Reduces a form to the fields that apply, computes their formulas and turns the values into text.
 */
import type { LibraryExtendField, LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import { computeFields, isPileType } from '@app/measure/forms/form-fields';

const BASIC = 1;

/** The fields of a point's form that apply to its type of pile, as they are read. */
export function basicInformation({ aliasName, fields = [] }: LibraryExtendForm): { name: string; text: string }[] {
  // Either source may be missing. Blank types are dropped so that they can't match.
  const types = [aliasName, fields.find(isPileType)?.value].filter(Boolean);
  const shown = fields
    .filter(({ btype, extend }) => btype == BASIC && (!extend?.length || extend.some((type) => types.includes(type))))
    .map((field) => ({ ...field }));
  // Works on copies, as it writes into the fields, and after the filter, so formulas see shown
  // fields only.
  computeFields(shown);
  return shown.map((field) => ({ name: field.name, text: textOf(field) }));
}

function textOf({ formula, value }: LibraryExtendField): string {
  if (!formula) return String(value ?? '');
  // A missing result counts as 0, while a division by zero isn't finite and gets the message.
  const number = Number(value ?? 0);
  return Number.isFinite(number)
    ? number.toLocaleString('en', { maximumFractionDigits: 2, useGrouping: false })
    : '无法计算';
}
