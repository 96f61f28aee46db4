/*
 * Runs whole uploads of pile checks against a stubbed server and looks at the body that is sent.
 * The helper builds a check from own points and forms, lets `meet` fetch what the server has, then
 * stores and uploads it. The results are flattened to short texts, one for each point or form, in
 * which an empty field leaves a trailing space.
 */
import { firstValueFrom, lastValueFrom, of } from 'rxjs';
import { LocalBiz16384 } from '@app/acceptance/store/local-biz16384';
import type { Api } from '@app/api/api';
import type { LibraryExtendForm, MatterRecord, MeasuredPoint } from '@app/api/v2/checks/batch.model';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { UploadQuestion } from '../transfer/upload-question';

const works = { id: 'STUVK01001000010000100009', name: '桩基' };
const form = (pile: string, length: string, depth = ''): LibraryExtendForm => ({
  name: pile,
  geomeryPointId: pile,
  fields: [
    { name: '桩长', type: 'number', value: length },
    { name: '沉渣', type: 'number', value: depth },
  ],
});
const point = (pile: string, value: string, id = Velmor.uuid()) =>
  ({
    id: `01-${id}`,
    geomeryPointId: pile,
    targetId: 'T',
    libraryId: 'L',
    regionId: works.id,
    values: [value],
    result: 1,
    dataType: 1,
  }) as MeasuredPoint;

/** Uploads a check of piles, of which the server has something already, and yields what was sent of it. */
async function sent(
  own: MeasuredPoint[],
  forms: LibraryExtendForm[],
  points: MeasuredPoint[],
  known: LibraryExtendForm[],
) {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  let body: MatterRecord[] = [];
  const api = {
    batchs: {
      targetValues: () => of(points),
      libraryExtends: () => of(known.map((one) => ({ ...one, matterId: matter.id, online: '1' }))),
      batchMatterBatchs: (_: string, rows: MatterRecord[]) => ((body = rows), of(true)),
    },
  };
  // The stage differs in every call, but the check's id follows from place, library and role and
  // therefore stays the same.
  const local = new LocalBiz16384(api as unknown as Api, 'STUVK', `STUVK0100100001${Velmor.uuid()}`);
  const matter = local.newMatter('B', works, { id: 'L' }, null, 2);
  const library = local.newLibraryValue(matter, works, 'L');
  library.libraryExtends = forms;
  local.newTargetValue(library, works, 'T').values = own;
  // This has to come before the upload: it fetches the server's points and forms that are joined
  // to the check, and it is where a dispute ends the run.
  await local.matters.shared!.meet([matter]);
  await firstValueFrom(local.matters.addOrUpdate(matter));
  await lastValueFrom(local.matters.upload(local.outcome).observe);
  // The colleagues' entries go only into what is sent; the stored check remains the user's own.
  expect(await firstValueFrom(local.matters.get(matter.id))).toEqual(JSON.parse(JSON.stringify(matter)));
  // If nothing was worth sending the stub is not called, and there is no library to take apart.
  if (!body.length) return { points: [], forms: [] };
  const [{ targets, libraryExtends }] = body[0].libraries;
  return {
    points: targets.flatMap(({ values }) => values.map((one) => `${one.geomeryPointId} ${one.values}`)),
    forms: libraryExtends!.map(({ name, fields }) => [name, ...fields.map(({ value }) => value)].join(' ')),
  };
}

it('sends the piles of colleagues along, and of one pile what either has filled in', async () => {
  // Both sides give ZH3 the id 'same', which marks one record uploaded before, so 2 replaces 5
  // without a question. In its form the own length is empty and takes the server's 30, while the
  // own 40 stays.
  const own = [point('ZH2', '1'), point('ZH3', '2', 'same')];
  const others = [point('ZH1', '1'), point('ZH3', '5', 'same')];
  expect(
    await sent(own, [form('ZH2', '24'), form('ZH3', '', '40')], others, [form('ZH1', '20'), form('ZH3', '30')]),
  ).toEqual({ points: ['ZH1 1', 'ZH2 1', 'ZH3 2'], forms: ['ZH1 20 ', 'ZH3 30 40', 'ZH2 24 '] });
});

it('asks once where both have measured the same, and then sends the own values', async () => {
  // The points get new ids on each call, so 3 and 4 count as two separate measurements and are
  // disputed. The answer must also hold for the second call, which builds a new module.
  const upload = () => sent([point('ZH1', '3')], [form('ZH1', '24')], [point('ZH1', '4')], [form('ZH1', '25')]);
  const question = await upload().catch((failure) => failure);
  expect(question).toBeInstanceOf(UploadQuestion);
  expect(question.text).toContain('已上传的是4，您的是3');
  expect(question.text).toContain('ZH1桩长：已上传的是25，您的是24');
  await question.answers.yes();
  expect(await upload()).toEqual({ points: ['ZH1 3'], forms: ['ZH1 24 '] });
});

it('sends the form of a pile in which nothing is said only with a step of that pile, since it tells the type', async () => {
  const opened = { ...form('ZH5', ''), aliasName: '灌注桩' };
  // A bound field does not count as filled in, so this form says nothing by itself and depends on
  // a point at ZH5 to be sent.
  opened.fields = [{ name: '桩基类型', type: 'select', bind: 'aliasName', value: '灌注桩' }, ...opened.fields];
  const sentForms = async (points: MeasuredPoint[], ...forms: LibraryExtendForm[]) =>
    (await sent(points, forms, [], [])).forms;
  expect(await sentForms([point('ZH6', '1')], opened, form('ZH6', '24'))).toEqual(['ZH6 24 ']);
  expect(await sentForms([point('ZH5', '1')], opened)).toEqual(['ZH5 灌注桩  ']);
  expect(await sentForms([], opened)).toEqual([]);
});
