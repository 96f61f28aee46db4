import type { Observable } from 'rxjs';
import type { Navigator } from '@app/core/navigator';
import { dialogPickers } from '../dialog/dialog-pickers';
import { peoplePickers } from '../people/people-pickers';
import { projectPickers } from '../project/project-pickers';
import { filterPickers } from '../report-filter/filter-pickers';
import type { SelectCtrl, TreeItem, TreeSelection } from '../tree/select-ctrl';
import type { KeyValueOption } from './key-value-option.model';
import { modal, pushed, type NamedPicker, type OptionalModal } from './named-picker';
import type { SearchItem } from './search-item.model';
import type { SelectableItem } from './selectable-item.model';

/**
 * Records that `selectIds` names are checked from the start; `muti` allows several. Marks of an earlier pick stay on the
 * records, so take `checked` off when they are offered again.
 */
interface ListParams {
  title?: string;
  data: SelectableItem[];
  muti?: boolean;
  selectIds?: string | number;
}

interface ReportListParams {
  title?: string;
  list?: { id: string; name: string }[];
  /** The records chosen before. */
  selectItems?: { id: string }[];
  isMultiple?: boolean;
}

interface OptionParams<Option = KeyValueOption> {
  title?: string;
  data: Option[];
  /** The key of the option chosen before. */
  sel?: unknown;
  /** Shows the search bar, and lets the user add a value where the picker allows it. */
  search?: boolean;
}

interface OptionsParams {
  title?: string;
  data: KeyValueOption[];
  /** The options chosen before, or their keys joined by ",". */
  sel?: Pick<KeyValueOption, 'key'>[] | string;
}

/** Everything may be left out; nodes that load late come with the event "selectTreeModal:init". */
interface TreeParams {
  nodes?: TreeItem[];
  ctrl?: SelectCtrl;
  selectedNode?: TreeSelection;
  disSearchBar?: boolean;
  header?: string;
}

interface LevelParams {
  list: TreeItem[];
  /** What each level is called; the last one is picked from. */
  title: string[];
  /** The field that is shown. */
  nameFild?: string;
  selected?: TreeItem[];
}

const listPage = () => import('./list-picker.page');
const optionPage = () => import('./option-picker.page');
const itemSearchPage = () => import('./item-search.page');
const treePage = () => import('../tree/select-tree-modal.page');
const levelPage = () => import('../tree/header-select-list.page');

const pickers = {
  SimpleSelectPage: pushed(listPage, (params: ListParams & OptionalModal) => ({
    ...params,
    event: 'selectSupply' as const,
  })),
  ListSelectPage: modal(listPage, (params: ListParams) => ({
    ...params,
    answersAtOnce: !params.muti,
    idFields: ['id'],
  })),
  ReportListSelectPage: modal(listPage, ({ title, list = [], selectItems = [], isMultiple }: ReportListParams) => ({
    title,
    data: list.map((item) => ({ ...item, checked: selectItems.some(({ id }) => id === item.id) })),
    muti: isMultiple,
    confirmsOnTap: true,
  })),
  MaterialSupplierSelectPage: pushed(listPage, ({ tittle, ...params }: ListParams & { tittle?: string }) => ({
    ...params,
    title: tittle || '供货方',
    answersAtOnce: !params.muti,
    idFields: ['accountNumber'],
    event: 'selectSupply' as const,
  })),

  OptionSelectPage: modal(optionPage, (params: OptionParams) => params),
  ScoreOptionSelectPage: modal(optionPage, (params: OptionParams) => ({ ...params, asksWhenEmpty: true })),
  StageOptionSelectPage: modal(optionPage, (params: OptionParams & { other?: string }) => ({
    ...params,
    otherOption: '其他施工阶段',
  })),
  SearchOptionSelectPage: modal(optionPage, ({ selectIds, ...params }: OptionParams & { selectIds?: unknown }) => ({
    sel: selectIds,
    ...params,
    canAdd: false,
  })),
  PlanOptionSelectPage: modal(optionPage, (params: OptionParams<{ key1?: string | number; value: string }>) => ({
    ...params,
    keyField: 'key1' as const,
  })),

  SuperviseTypeComponent: modal(listPage, ({ title, data, sel }: OptionsParams) => ({
    title,
    data: data as any[],
    muti: true,
    selectIds: Array.isArray(sel) ? sel.map(({ key }) => key).join() : sel,
    idFields: ['key'],
    wordsOf: ({ value }: any) => [value],
  })),
  SuperviseTypeSingleComponent: modal(optionPage, (params: Omit<OptionParams, 'search'>) => ({
    ...params,
    search: true,
    canAdd: false,
  })),

  ItemSearchPage: modal(itemSearchPage, ({ items }: { items: SearchItem[] }) => ({ data: items })),
  SearchPickPage: modal(itemSearchPage, ({ items }: { items: SearchItem[] }) => ({ data: items })),

  SelectTreeModalPage: modal(treePage, (params: TreeParams) => params, { slide: true }),
  HeaderSelectListComponent: modal(levelPage, (params: LevelParams) => params),

  ...peoplePickers,
  ...projectPickers,
  ...dialogPickers,
  ...filterPickers,
};

export type PickerName = keyof typeof pickers;
export type PickerParams<Name extends PickerName> = Parameters<(typeof pickers)[Name]['read']>[0];

/**
 * Opens a picker by name. The stream yields the answer once, also of a picker that tells it by an event; it just
 * completes when the user goes back.
 */
export function openPicker<Name extends PickerName>(
  nav: Navigator,
  name: Name,
  params: PickerParams<Name>,
): Observable<any> {
  const { page, read, options } = pickers[name] as NamedPicker<PickerParams<Name>>;
  const fields = read(params);
  return options || fields.isPop ? nav.modal(page, fields, options) : nav.push(page, fields);
}
