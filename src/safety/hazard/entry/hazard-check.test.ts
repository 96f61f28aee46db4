/*
 * Checks how enteredFindings() turns a form's text into problems: it goes by the ticked targets
 * while the text equals their joined names, and otherwise records the text once, under the first
 * group.
 */
import { enteredFindings } from './hazard-check';
import type { TargetRow } from './target-groups';

const rows = (...ticked: string[]): TargetRow[] => {
  // Named after its id, so rows('a', 'c') reads as a损坏；c损坏, the text that counts as unchanged.
  const target = (id: string) => ({ id, name: `${id}损坏`, libraryId: 'L', checked: ticked.includes(id) });
  const group = (name: string, ...ids: string[]) => ({ name, libraryId: 'L', children: ids.map(target) });
  return [target('a'), group('栏杆', 'b', 'c'), group('盖板', 'd')];
};

it.each<[string, TargetRow[], string, string[]]>([
  ['one problem for a description, however many targets there are', rows(), '栏杆缺失', ['栏杆缺失']],
  ['the ticked targets while their words are unchanged', rows('a', 'c'), 'a损坏；c损坏', ['a', 'c']],
  ['the new words in the place of the ticked targets', rows('a', 'c'), '整段倒塌', ['整段倒塌']],
  ['nothing for a type without a group', rows().slice(0, 1), '栏杆缺失', []],
])('the entry form records %s', (_, targets, description, recorded) => {
  const problems = enteredFindings(targets, description).flatMap((finding) => finding.problems);
  expect(problems.map(({ targetId }) => targetId)).toEqual(recorded);
});
