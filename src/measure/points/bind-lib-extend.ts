import { catchError, defer, map, of, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { LibraryExtendField, LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import { LibraryFlag } from '@app/api/v2/checks/library.model';
import { keptForms } from '@app/core/local/kept-forms';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { isFilled } from '@app/core/local/modules/measured-matter';
import { readJson } from '@app/core/values/read-json';
import { Velmor } from '@app/core/velmor';
import type { BatchSelection } from '../select/batch-selection.model';
import type { PointMarker } from './point-marker.model';

/**
 * Makes the marker's form the selection's `libExtend`: the one from the server, the one in the matter, or a new one.
 * The form of the marker before never stays. While the server's forms can't be read, `whenUnread` decides.
 */
export function bindLibExtend(
  marker: PointMarker,
  data: BatchSelection,
  { remoteLibraryExtend: table }: Pick<LocalMeasure, 'remoteLibraryExtend'>,
  whenUnread: 'none' | 'own',
): Observable<PointMarker> {
  return defer(() => {
    data.libExtend = undefined;
    const { library } = data.event;
    if (!hasForm(library)) return of(undefined);

    const part = table.split ? buildingOf(chosenRegionId(data)) : undefined;
    return table
      .findAll(({ geomeryPointId }) => geomeryPointId === marker.id, true, part)
      .pipe(
        map((served) => {
          const found = served.find(isFilled) ?? served[0];
          // One that tells only the pile's type went up with a step, and is still to be filled in.
          const isOpen = !found || (!!found.fields?.length && !isFilled(found));
          return isOpen ? ownForm(marker, data, found?.aliasName) : { ...found, online: '1' };
        }),
        catchError((failure) => {
          Velmor.error()(failure);
          return of(whenUnread === 'own' ? ownForm(marker, data) : undefined);
        }),
      );
  }).pipe(
    map((form) => {
      data.libExtend = form;
      if (form?.aliasName) marker.tag.extend = form.aliasName;
      return marker;
    }),
  );
}

/** Whether the library asks for the form of a pile. */
export const hasForm = ({ form, flags = 0 }: BatchSelection['event']['library']): boolean =>
  !!form || !!(flags & LibraryFlag.ExtendForms);

const chosenRegionId = ({ chosenRegion, event }: BatchSelection) => (chosenRegion ?? event.region).id;

/** What the user says in a marker's form. */
export type EnteredForm = Pick<LibraryExtendForm, 'aliasName' | 'fields'>;

/** Names the form of a marker, which is kept when the app ends behind its camera. */
export const pileSubject = ({ matter, event }: BatchSelection, markerId: string) =>
  [matter.batchId, event.library.id, markerId].join();

function ownForm({ id, tag }: PointMarker, data: BatchSelection, pileType?: string): LibraryExtendForm | undefined {
  const { library } = data.event;
  const entry = data.matter.libraries.find(
    ({ libraryId, regionId }) => libraryId === library.id && regionId === chosenRegionId(data),
  );
  if (!entry) return undefined;
  const known = entry.libraryExtends?.find(({ geomeryPointId }) => geomeryPointId === id);
  if (known) return known;

  const fields = readFields(library.form);
  const subject = pileSubject(data, id);
  const cutOff = keptForms().find(({ of }) => of === subject);
  const form = {
    name: tag.text ?? '',
    // Not to be asked again.
    aliasName: pileType ?? (cutOff?.said as EnteredForm | undefined)?.aliasName,
    geomeryPointId: id,
    finishedRate: tag.finishedRate,
    type: 1,
    fields: fields ?? [],
  };
  if (fields) (entry.libraryExtends ??= []).push(form);
  return form;
}

/** The fields of a library's form; nothing when its text can't be read. */
export function readFields(text?: string): LibraryExtendField[] | undefined {
  const fields = readJson(text || '[]');
  return Array.isArray(fields) ? fields : undefined;
}
