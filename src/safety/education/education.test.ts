/*
 * Checks two rules of the talks before a shift without opening a page: which text `meetingRefusal`
 * gives for a record and its files, and which projects the package list shows when phone, server
 * and filter disagree.
 */
import { firstValueFrom, lastValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalMorningConferencePackages } from './local-morning-conference-packages';
import { meetingRefusal } from './meeting-form';

new VelmorEvent();
// The constructor of `LocalMorningConferencePackages` reads the configuration, so one has to exist
// before the tests run.
Velmor.config = new AppConfig();

describe('a talk before a shift', () => {
  // A name of one blank and a count of '0' are both truthy, so this record passes as filled.
  const filled = {
    name: ' ',
    partakeUnit: '大门',
    speaker: '孙',
    partakeTeam: '木工',
    partakeNumber: '12',
    specialWorkNumber: '0',
  };

  // The cases also fix the order of the checks. With '1.5' and an empty second count, the empty
  // field is told first, although the '1.5' is wrong too.
  it.each<[Partial<MorningMeetingRecord>, string, string | undefined]>([
    [{}, 'video', undefined],
    [{}, 'image/jpeg', '未上传小视频'],
    [{ name: '', speaker: '' }, 'video', '教育主题未填写'],
    [{ partakeNumber: 0 }, 'video', '一般劳务人员数未填写'],
    [{ partakeNumber: '1.5', specialWorkNumber: '' }, 'video', '特种人员人数未填写'],
    [{ partakeNumber: '-3' }, 'video', '一般劳务人员数不是数字类型'],
    [{ specialWorkNumber: ' 3' }, 'image/jpeg', '特种人员人数不是数字类型'],
  ])('with %j and a file of type %s is refused with %s', (changes, type, text) => {
    expect(meetingRefusal({ ...filled, ...changes } as MorningMeetingRecord, [{ type }])?.[0]).toBe(text);
  });
});

it('lists the packages on the phone whatever the server and the filter say', async () => {
  const project = (name: string, ...stages: string[]) => ({
    id: `STUVK${name}`,
    name,
    children: stages.map((stage) => ({ id: `STUVK${name}${stage}`, name: stage })),
  });
  // The server lists A, C and D, and the filter names C. D is therefore dropped, while A and B
  // stay because they are on the phone. Stage 2 of A and the whole of B are unknown to the server,
  // hence their `rm`.
  const api = { regions: { query: () => of([project('A', '1'), project('C', '1'), project('D', '1')]) } };
  Velmor.config.set({ 'biz:region:epc:filter': ['STUVKC'] });
  const packages = new LocalMorningConferencePackages(api as unknown as Api, 'STUVK');
  await firstValueFrom(packages.set([project('A', '1', '2'), project('B', '1')]));

  const told = (await lastValueFrom(packages.query())).map((one) =>
    [one.name, one.projectCompanyName, ...one.children.map((stage) => stage.projectCompanyName)].join(' ').trim(),
  );
  expect(told).toEqual(['A has has rm', 'B rm rm', 'C']);
});
