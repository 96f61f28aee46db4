/*
 * Finds or creates the form that holds a batch's size, adds the fields that the library asks for,
 * and turns the filled fields into one line of text.
 */
import type { LibraryExtendForm, LibraryValueRecord } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { readBound } from '@app/measure/forms/form-fields';
import { readFields } from '@app/measure/points/bind-lib-extend';

const CAPACITY = 2;

/** The form of a batch's size (检验批容量) in its check, with every field of the library's form; none without such fields. */
export function capacityForm(library: LibraryValueRecord, formText?: string): LibraryExtendForm | undefined {
  const fields = readFields(formText);
  if (!fields?.length) return undefined;
  const { regionId } = library;
  // The list is created on the record itself, so a new form stays with the library's values.
  const forms = (library.libraryExtends ??= []);
  const geomeryPointId = Velmor.uuid();
  forms[0] ??= {
    regionId,
    name: '检验批容量',
    aliasName: '',
    geomeryPointId,
    type: CAPACITY,
    finishedRate: 0,
    fields: [],
  };
  const [form] = forms;
  // Fields are matched by name, so one that is already there keeps its value and only new ones
  // start with null.
  const missing = fields.filter(({ name }) => !form.fields.some((known) => known.name === name));
  const added = missing.map((field) => ({ ...field, value: null }));
  readBound(form, added);
  form.fields = [...form.fields, ...added];
  return form;
}

export function capacityText(form?: LibraryExtendForm): string {
  // Zero counts as filled, null and an empty text don't: 长 12, 宽 0 and a 高 of null give
  // "长:12，宽:0".
  const filled = form?.fields.filter(({ value }) => (value ?? '') !== '') ?? [];
  return filled.map(({ name, value }) => `${name}:${value}`).join('，');
}
