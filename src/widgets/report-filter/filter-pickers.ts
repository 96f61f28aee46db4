/*
 * Opens one and the same filter page under three names, which differ in when the region tree is
 * limited to places under construction.
 */
import { modal } from '../picker/named-picker';
import type { OnlyActive } from './filter-trees';

export const FilterKind = { Regions: 1, Libraries: 2, Members: 3 } as const;
export type FilterKind = (typeof FilterKind)[keyof typeof FilterKind];

export const tittleMap: Record<FilterKind, string> = { 1: '项目', 2: '分部分项', 3: '操作人' };

/**
 * `onlyActive` is spread in last, so the caller's parameters can't override it.
 */
const picker = (onlyActive: OnlyActive) =>
  modal(
    () => import('./report-filter-modal.page'),
    (params: { type: FilterKind; batchType?: number | null }) => ({ ...params, onlyActive }),
  );

/** The pickers behind the rows of a report's filter. They answer `FilterPaths`. */
export const filterPickers = {
  ReportFilterModalPage: picker('always'),
  SortSelectComponent: picker('never'),
  SortSelectModalComponent: picker('underEnterprises'),
};
