import type { Observable } from 'rxjs';
import type { ModalOptions, Navigator, PageSource } from '@app/core/navigator';
import type { SelectableItem } from './selectable-item.model';

/** Ids that `selectIds` names are checked from the start; `muti` allows several. */
interface ListParams {
  title?: string;
  data: SelectableItem[];
  muti?: boolean;
  selectIds?: string | number;
}

interface OptionalModal {
  /** Opens as a modal and answers by its result, not by its event. */
  isPop?: boolean;
}

const listPage = () => import('./list-picker.page');

/** The pickers by name: the page that serves, and what its fields become for the parameters of the one who asks. */
const pickers = {
  SimpleSelectPage: picker(listPage, (params: ListParams & OptionalModal) => ({ ...params, event: 'selectSupply' })),
  ListSelectPage: picker(
    listPage,
    (params: ListParams) => ({ ...params, answersAtOnce: !params.muti, idFields: ['id'] }),
    {},
  ),
};

export type PickerName = keyof typeof pickers;
export type PickerParams<Name extends PickerName> = Parameters<(typeof pickers)[Name]['read']>[0];

/**
 * Opens a picker by name. The stream yields the answer once; it just completes when the user goes back, and for
 * pickers that answer by an event.
 */
export function openPicker<Name extends PickerName>(
  nav: Navigator,
  name: Name,
  params: PickerParams<Name>,
): Observable<any> {
  const { page, read, modal } = pickers[name] as Picker<PickerParams<Name>>;
  const fields = read(params);
  return modal || fields.isPop ? nav.modal(page, fields, modal) : nav.push(page, fields);
}

interface Picker<Params> {
  page: PageSource<any>;
  read: (params: Params) => OptionalModal;
  /** Left out for a picker that is pushed unless it is opened with `isPop`. */
  modal?: ModalOptions;
}

function picker<Page, Params>(
  page: PageSource<Page>,
  read: (params: Params) => Partial<Page>,
  modal?: ModalOptions,
): Picker<Params> {
  return { page, read, modal };
}
