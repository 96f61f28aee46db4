/*
 * Checks the way of a marker: how stored geometry becomes one, how its pile form is bound to the
 * selection, and how its group narrows the targets and the form's fields. The selections are cut
 * down to what the tested functions read and cast to the full type. The server's forms are an
 * observable handed in by each test, so found, empty and failing look-ups run through the same
 * helper.
 */
import { EMPTY, firstValueFrom, lastValueFrom, of, throwError, type Observable } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import type { LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { BatchSelection } from '../select/batch-selection.model';
import { bindLibExtend } from './bind-lib-extend';
import { chooseGroup, selectMarker } from './target-groups';
import { toIMapMarker } from './to-map-marker';

/**
 * The id serves as alias too, so that the forms made for several markers can be told apart by
 * name.
 */
const markerOf = (geometry: string | null, centresShapes = true, id = 'a') =>
  toIMapMarker({ centresShapes })({ id, uniqueId: 'plan', group: '', geometry, aliasName: id });
const pile = (id: string) => markerOf('0,0', true, id)!;

describe('a geometry record as a marker', () => {
  // The 85 under `options.progres` is expected back as the marker's `finishedRate`.
  const feature = (type: string, coordinates: unknown) =>
    JSON.stringify({ type: 'Feature', geometry: { type, coordinates, options: { progres: 85 } } });
  // Longitude comes first here. The corners 0,0 and 6,0 and 0,-3 average to 2,-1, which turned
  // round is the latlng [-1, 2]; counting the closing corner twice would give 1.5,-0.75.
  const triangle = feature('Polygon', JSON.parse('[[[0,0],[6,0],[0,-3],[0,0]]]'));

  // A plain pair is taken as latitude and longitude in the order written, while a Point's
  // coordinates are swapped. A shape that is not centred, or has no coordinates, sits at [0, 0]
  // with type 4.
  it.each([
    ['12.5,30.25', true, { latlng: [12.5, 30.25], dataType: 1 }],
    [` ${feature('Point', [30, -12])}`, true, { latlng: [-12, 30], tag: { finishedRate: 85 } }],
    [triangle, true, { latlng: [-1, 2], dataType: 1, tag: { mask: { type: 'Feature' } } }],
    [triangle, false, { latlng: [0, 0], dataType: 4, tag: { geometry: { type: 'Feature' }, finishedRate: 85 } }],
    ['{"type":"Polygon"}', true, { latlng: [0, 0], dataType: 4 }],
  ])('%s, shapes centred: %s', (geometry, centres, marker) => {
    expect(markerOf(geometry, centres)).toMatchObject(marker);
  });

  // Missing, empty, cut-off or non-numeric geometry gives no marker and throws nothing.
  it.each([null, '', '{"type":', 'north,east'])('%s spoils no drawing', (geometry) => {
    expect(markerOf(geometry)).toBeUndefined();
  });
});

/**
 * The first field suits every group and the second only 灌注桩. The third remains only where the
 * marker's text names no group, as the last table shows.
 */
const FORM = JSON.stringify([
  { name: '桩长', btype: 1 },
  { name: '灌注量', btype: 1, extend: ['灌注桩'] },
  { name: '批量', btype: 2 },
]);

/**
 * The ids in the matter's entry must equal those of the event, or `bindLibExtend` finds no entry
 * and makes no form. The target with an empty `extend` is the one offered as 其它.
 */
function selection(form = FORM, groups = ['', '管桩', '灌注桩']) {
  const targets = groups.map((extend, index) => ({ id: `t${index}`, extend, formula: 512 }));
  return {
    event: { region: { id: 'piles' }, library: { id: 'library', form }, targets },
    matter: { libraries: [{ libraryId: 'library', regionId: 'piles' }] },
    targetValues: targets.map(({ id }) => ({ targetId: id })),
  } as unknown as BatchSelection;
}

describe('the form of a pile', () => {
  const bind = (
    id: string,
    data: BatchSelection,
    found: Observable<Partial<LibraryExtendForm>[]> = of([]),
    whenUnread: 'none' | 'own' = 'own',
  ) =>
    firstValueFrom(
      bindLibExtend(pile(id), data, { remoteLibraryExtend: { findAll: () => found } as never }, whenUnread),
    );

  it('is its own, also after the region has become the pile before', async () => {
    const data = selection();
    await bind('first', data);
    // The bound form is the same object that lies in the matter, so the third bind finds this name
    // again.
    data.libExtend!.aliasName = '管桩';
    data.chosenRegion = data.event.region;
    // From here the entry is found through `chosenRegion`, which goes before the event's region;
    // looking for "first" would find nothing.
    data.event.region = { id: 'first' } as never;
    expect((await bind('second', data)).tag.extend).toBeUndefined();
    expect((await bind('first', data)).tag.extend).toBe('管桩');
    expect(data.matter.libraries[0].libraryExtends!.map(({ name }) => name)).toEqual(['first', 'second']);
  });

  it("is the server's where that has one, and stays out of the matter", async () => {
    const data = selection();
    // A served form without any fields counts as complete, so it is taken as it is and marked
    // online.
    await bind('first', data, of([{ geomeryPointId: 'first', aliasName: '管桩' }]));
    expect(data.libExtend).toMatchObject({ online: '1', aliasName: '管桩' });
    expect(data.matter.libraries[0].libraryExtends).toBeUndefined();
  });

  it("is still to be filled in where the server's tells only the type of the pile", async () => {
    const data = selection();
    // Its only field repeats the type, so it does not count as filled: the name is taken over into
    // an own form, which goes into the matter.
    const typed = { geomeryPointId: 'first', aliasName: '管桩', fields: [{ bind: 'aliasName', value: '管桩' }] };
    const filled = { ...typed, fields: [{ value: '24' }] } as Partial<LibraryExtendForm>;
    const marker = await bind('first', data, of([typed as Partial<LibraryExtendForm>]));
    expect([marker.tag.extend, data.libExtend?.online]).toEqual(['管桩', undefined]);
    expect(data.matter.libraries[0].libraryExtends).toEqual([data.libExtend]);
    // A filled form wins over an unfilled one, even when it comes second.
    await bind('first', data, of([typed as Partial<LibraryExtendForm>, filled]));
    expect(data.libExtend?.online).toBe('1');
  });

  it.each([
    ['none', undefined],
    ['own', 'second'],
  ] as const)('is never that of the pile before when the look-up fails (%s)', async (whenUnread, bound) => {
    vi.spyOn(console, 'warn').mockImplementationOnce(() => undefined);
    const data = selection();
    await bind('first', data);
    await bind(
      'second',
      data,
      throwError(() => new Error('unreadable')),
      whenUnread,
    );
    expect(data.libExtend?.geomeryPointId).toBe(bound);
  });

  it('has no fields when the library has none that can be read', async () => {
    // The text can't be parsed, so the form is bound with an empty list and the test still finds
    // it by its marker.
    const data = selection('{oops');
    await bind('first', data);
    expect(data.libExtend).toMatchObject({ geomeryPointId: 'first', fields: [] });
  });
});

describe('the group of a marker', () => {
  // Empty names merge into one 其它. A single named group is still asked for, but with nothing
  // except empty names there is no question.
  it.each([
    [
      ['', 'A', ''],
      ['其它', 'A'],
    ],
    [['A'], ['A']],
    [['', ''], undefined],
  ])('among %j is asked as %j, and cancelling chooses no marker', async (groups, asked) => {
    let offered: string[] | undefined;
    const choose = (choices: { text: string }[]) => ((offered = choices.map(({ text }) => text)), EMPTY);
    const chosen = chooseGroup(pile('a'), selection(FORM, groups).event.targets, { choose }, '');
    // `EMPTY` plays the cancelled dialog: it completes without a value, so a marker arrives only
    // where nothing was asked.
    expect(!!(await lastValueFrom(chosen, { defaultValue: undefined }))).toBe(!asked);
    expect(offered).toEqual(asked);
  });

  // 其它 stands for the target with the empty name. The text "1.5,2" matches no group, so every
  // target and field stays.
  it.each([
    ['管桩', ['t1'], ['桩长']],
    ['其它', ['t0'], ['桩长']],
    ['灌注桩', ['t2'], ['桩长', '灌注量']],
    ['1.5,2', ['t0', 't1', 't2'], ['桩长', '灌注量', '批量']],
  ])('%s leaves the targets %j and the fields %j', (extend, targets, fields) => {
    // The fields are parsed anew for each row, because `selectMarker` narrows the list of the
    // selection it is given.
    const data = { ...selection(), libExtend: { fields: JSON.parse(FORM) } };
    const marker = pile('a');
    marker.tag.extend = extend;
    selectMarker(marker, data, data.targetValues);
    expect(data.targetValues.map(({ targetId }) => targetId)).toEqual(targets);
    expect(data.libExtend.fields.map(({ name }: { name: string }) => name)).toEqual(fields);
  });
});
