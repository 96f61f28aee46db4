import type { Observable } from 'rxjs';
import type { LibraryExtendField, LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { Dialogs } from '@app/core/dialogs';
import { calculateFormula } from './form-formula';

/** The field that is bound to this property of its form holds the type of the pile. */
const PILE_TYPE = 'aliasName';

export function isPileType({ bind }: LibraryExtendField): boolean {
  return bind === PILE_TYPE;
}

export function chooseOption(dialogs: Dialogs, { name, values = [] }: LibraryExtendField): Observable<string> {
  return dialogs.choose(
    values.map(({ value }) => ({ text: value, value })),
    name,
  );
}

/** The fields that a business shows, for one type of pile or, while none is chosen, for all. */
export function fieldsFor(form: LibraryExtendForm | undefined, formType: number, pileType = ''): LibraryExtendField[] {
  return (form?.fields ?? []).filter(
    ({ btype = 0, extend }) => btype & formType && (!pileType || !extend?.length || extend.includes(pileType)),
  );
}

/** Bound fields show the form's property, where it is set. */
export function readBound(form: LibraryExtendForm, fields: LibraryExtendField[]): void {
  for (const field of fields) if (field.bind) field.value = Reflect.get(form, field.bind) || field.value;
}

export function writeBound(form: LibraryExtendForm, fields: LibraryExtendField[]): void {
  for (const { bind, value } of fields) if (bind) Reflect.set(form, bind, value);
}

/**
 * Computes the fields that have a formula; one without a result counts as the 0 that it shows. A formula may name one
 * that comes after it, so each has a round of its own to get through.
 */
export function computeFields(fields: LibraryExtendField[]): void {
  const computed = fields.filter(({ formula }) => formula);
  for (const field of computed.flatMap(() => computed)) {
    const operands = fields.map(({ name, value, formula }) => ({ name, value: formula ? (value ?? 0) : value }));
    field.value = calculateFormula(field.formula!, operands);
  }
}
