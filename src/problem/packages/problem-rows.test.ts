/*
 * Checks how recorded matters unfold into rows, and how a row narrows its matter down again. The
 * fixtures carry a few fields and are cast to the full types, so the type check stays silent when
 * the tested code starts to read another field.
 */
import type { BatchRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { ProblemMatter } from '../store/local-biz-problems';
import { narrowed, problemRows } from './problem-rows';

const point = (geomeryPointId: string, groupId: string) => ({ geomeryPointId, groupId }) as TargetValuePoint;
const matter = (id: string, more: object) => ({ id, batchId: id, libraries: [], ...more }) as unknown as ProblemMatter;
const batches = ['1', '2'].map((id) => ({ id })) as BatchRecord[];
/**
 * Two photos share group `a`, which lets the first test show that the earlier one, `photo0`, is
 * taken.
 */
const files = ['a', 'a', 'b'].map((group, index) => ({ group, url: `photo${index}` })) as FileRecord[];

/**
 * The null value must be skipped, group `none` has no photo, and library `M` must give no row
 * because the matter has no `_pins`.
 */
const measured = matter('1', {
  _target: [
    { id: 'T', name: '露筋' },
    { id: 'U', name: '蜂窝' },
  ],
  libraries: [
    {
      libraryId: 'L',
      targets: [
        { targetId: 'T', values: [point('p', 'a'), point('q', 'b'), null] },
        { targetId: 'U', values: [point('p', 'none')] },
      ],
    },
    { libraryId: 'M', targets: [{ targetId: 'T', values: [point('x', 'a')] }] },
  ],
});

it('makes a row for each point of the first library, or of the answers alone', () => {
  // The batch `gone` is not among the known ones, so its matter gives no row.
  const matters = [measured, matter('2', { _value: point('r', 'b') }), matter('gone', {})];
  const rows = problemRows(batches, matters, files);
  expect(rows.map(({ target, geomeryPointId, url }) => [target?.name, geomeryPointId, url])).toEqual([
    ['露筋', 'p', 'photo0'],
    ['露筋', 'q', 'photo2'],
    ['蜂窝', 'p', ''],
    [undefined, 'r', 'photo2'],
  ]);
});

it('opens a row with its own target and point', () => {
  const [, row] = problemRows(batches, [measured], []);
  const { _target, libraries } = narrowed(measured, row);
  expect(_target?.map(({ name }) => name)).toEqual(['露筋']);
  expect(libraries[0].targets.map(({ targetId, values }) => [targetId, values])).toEqual([['T', [point('q', 'b')]]]);
});
