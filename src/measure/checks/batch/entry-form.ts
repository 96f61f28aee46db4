/*
 * Gives a library's check the form of its region, found in the record's own `libraryExtends` or
 * added there, and has it read what the model binds.
 */
import type { LibraryExtendForm, LibraryValueRecord } from '@app/api/v2/checks/batch.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { fieldsFor, readBound } from '../../forms/form-fields';

/** The form of a check's library, made after the selection's when it has none yet. */
export function entryForm(
  library: LibraryValueRecord,
  model: LibraryExtendForm | undefined,
  formType: number,
): LibraryExtendForm | undefined {
  // Without model fields nothing is added, and `libraryExtends` stays as it was.
  if (!model?.fields) return undefined;
  const { regionId } = library;
  const forms = (library.libraryExtends ??= []);
  let form = forms.find((one) => one.regionId === regionId);
  if (!form) {
    const { name, aliasName, geomeryPointId, type, finishedRate } = model;
    // Model fields that are no array still give a form, with an empty list.
    const fields = Array.isArray(model.fields) ? copyRecord(fieldsFor(model, formType)) : [];
    forms.push((form = { regionId, name, aliasName, geomeryPointId, type, finishedRate, fields }));
  }
  readBound(model, form.fields);
  return form;
}
