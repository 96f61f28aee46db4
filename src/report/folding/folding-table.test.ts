/*
 * Checks which rows a folding table shows as rows are shut and opened, with cascading off and on.
 * The rows nest three deep, so the last two taps tell whether `unit`, shut away under `project`,
 * returns when `company` opens again.
 */
import type { FoldRow } from './fold-rows';
import { FoldingTable } from './folding-table.component';

function open(cascades: boolean) {
  const project: FoldRow = { name: 'project', children: [{ name: 'unit' }] };
  const company: FoldRow = { name: 'company', children: [project] };
  const table = Object.assign(new FoldingTable(), { rows: [company, { name: 'empty', children: [] }], cascades });
  // Nothing but Angular calls this hook by itself, and here the component is made with plain
  // `new`.
  table.ngOnChanges();
  return { table, company, project, names: () => table.shown.map(({ name }) => name).join(' ') };
}

it.each([
  [false, 'company project empty'],
  [true, 'company project unit empty'],
])('hides all below a shut row, and brings it back (cascading: %s)', (cascades, reopened) => {
  const { table, company, project, names } = open(cascades);
  table.openAll();
  table.tap(company);
  expect(names()).toBe('company empty');
  table.openAll();
  table.tap(project);
  expect(table.isAll).toBe(true);
  table.tap(company);
  table.tap(company);
  expect(names()).toBe(reopened);
});
