/*
 * Checks the form's rules without a page: what it refuses, what it considers lost when the choice
 * changes, and what it hands over to be saved. Each test starts from `filled()`, a complete form,
 * and changes one thing at a time.
 */
import { expect, it } from 'vitest';
import { ResumptionForm } from './resumption-form';

const entry = (extend1: string, value: string, remark?: string) => ({ key: extend1, extend1, value, remark });
const dictionaries = {
  lines: [entry('L1', '一号线'), entry('L2', '二号线')],
  sections: [entry('S1', '东区间', '一号线'), entry('S2', '西区间', '二号线')],
  sites: [],
};
const project = { id: 'p', name: '', status: 2, extend: { latitudeAndLongitude: '114,22', address: '滨江路' } };
/**
 * `gone` is in no dictionary, so the form drops it and saves `S1` alone. The count of 0 proves
 * that zero passes as an entered number.
 */
const extend = { routeList: 'L1', sectionList: 'S1,gone', actualWorkNumber: 0, planWorkNumber: 9 };

/**
 * The project has to come first, because `takeProject` clears any engineering already taken.
 */
function filled(): ResumptionForm {
  const form = new ResumptionForm();
  form.takeProject(project, false);
  const site = { id: 's', engineeringId: 'e', siteName: '南门', latitudeAndLongitude: '114,22' };
  form.takeEngineering({ id: 'e', name: '', status: 2, extend }, [site], dictionaries);
  return form;
}

// The first row changes nothing and expects no refusal. In the last, the project is reported as a
// whole, so its own `extend` supplies the numbers; it has none, and the first count is missing.
it.each<[string | undefined, (form: ResumptionForm) => unknown]>([
  [undefined, () => undefined],
  ['请选择工程！', (form) => form.clearEngineering()],
  ['请输入站点名称！', (form) => form.addSite()],
  ['请选择所属路线！', (form) => form.takeLine()],
  ['请输入今日实际复工人数！', (form) => (form.actualWorkNumber = null)],
  ['复工人数须为不小于0的整数！', (form) => (form.planWorkNumber = -1)],
  ['请输入今日实际复工人数！', (form) => form.takeProject(project, true)],
])('says %s', (refusal, change) => {
  const form = filled();
  change(form);
  expect(form.missing()).toBe(refusal);
});

it('knows what another engineering or another project would cost', () => {
  const form = filled();
  const lost = () => [form.isLost('engineering'), form.isLost('project')];
  expect(lost()).toEqual([false, false]);
  // A changed site belongs to the engineering, which goes with its project, so both choices would
  // lose it.
  form.sites[0].siteName = '北门';
  expect(lost()).toEqual([true, true]);
  form.project!.extend.address = '江汉路';
  form.clearEngineering();
  // Clearing resets the comparison for the engineering only; the edited address still counts
  // against the project.
  expect(lost()).toEqual([false, true]);
  form.takeProject(project, true);
  expect(lost()).toEqual([false, false]);
  expect(new ResumptionForm().isLost('project')).toBe(false);
});

// The chosen section stays `S1` although it belongs to the first line, while the picker now offers
// only `S2`. The project's record goes out unchanged, since the numbers are saved on the
// engineering.
it('keeps the sections of an earlier line, and offers those of the new one', () => {
  const form = filled();
  form.takeLine(dictionaries.lines[1]);
  expect(form.offered('sections')).toEqual([dictionaries.sections[1]]);
  expect(form.records().map((one) => one.extend)).toEqual([
    project.extend,
    { ...extend, routeList: 'L2', sectionList: 'S1' },
  ]);
});
