import type { PageSource } from '@app/core/navigator';
import type { Reader } from './reader';

export interface ReportEntry {
  text: string;
  icon: string;
  page: PageSource<any>;
  params?: object;
  /** For whom it is; for everybody when left out. */
  isFor?: (reader: Reader) => boolean;
  /** It is about one building, so the user is asked for a stage first. */
  isChart?: boolean;
}

export interface ReportGroup {
  title: string;
  entries: ReportEntry[];
}

/** Checks the parameters against the page. */
export const report = <Page>(
  text: string,
  icon: string,
  page: PageSource<Page>,
  params?: NoInfer<Partial<Page>>,
  isFor?: ReportEntry['isFor'],
): ReportEntry => ({ text, icon, page, params, isFor });

export const chart = (text: string, icon: string, page: PageSource<any>): ReportEntry => ({
  text,
  icon,
  page,
  isChart: true,
});

/** The entries that are for the reader, in the groups that have some. */
export const menuFor = (reader: Reader, groups: ReportGroup[]): ReportGroup[] =>
  groups
    .map(({ title, entries }) => ({ title, entries: entries.filter(({ isFor }) => isFor?.(reader) ?? true) }))
    .filter(({ entries }) => entries.length);
