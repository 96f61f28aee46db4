import type { ModalOptions, PageSource } from '@app/core/navigator';

export interface OptionalModal {
  /** Opens as a modal and answers by its result, not by its event. */
  isPop?: boolean;
}

/** The page that serves a name, and what its fields become for the parameters of the one who asks. */
export interface NamedPicker<Params> {
  page: PageSource<any>;
  read: (params: Params) => OptionalModal;
  /** Of the modal, unless the picker is pushed. */
  options?: ModalOptions;
}

export function modal<Page, Params>(
  page: PageSource<Page>,
  read: (params: Params) => Partial<Page>,
  options: ModalOptions = {},
): NamedPicker<Params> {
  return { page, read, options };
}

/** A modal only when it is opened with `isPop`. */
export function pushed<Page, Params>(
  page: PageSource<Page>,
  read: (params: Params) => Partial<Page>,
): NamedPicker<Params> {
  return { page, read };
}
