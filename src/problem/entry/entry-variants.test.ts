/*
 * Takes a problem typed by the user through the variant of the daily store: it is picked, picked
 * again as recorded, and looked for in the tree once the libraries have been set anew. The setting
 * decides whether it is still offered then.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { ownProblem } from '../library/own-problem';
import { libraryPaths } from '../library/problem-tree';
import { LocalBiz256Problems } from '../store/local-biz256-problems';
import { entryVariant } from './entry-variants';

it.each([
  [true, ['露筋', '墙面返碱']],
  [false, ['露筋']],
])('offers a typed problem once after a refresh of the libraries, when set to (%s)', async (isSet, names) => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // This has to come before entryVariant, as the variant reads the setting once, into a field,
  // when it is constructed.
  Velmor.config.set({ 'needsave:customerquestion': isSet });
  const local = new LocalBiz256Problems({} as Api, 'STUVK', 'R');
  const variant = entryVariant(local, {} as OpenedRegion);
  const targets = [{ id: 'LIB1', name: '露筋', libraryId: 'LIB', formula: 1 }];
  const library: LibraryRecord = { id: 'LIB', name: '混凝土', categoryId: 'B', state: 2 | 4, targets };
  const children = [{ id: 'B', name: 'B', state: 2, children: [] }];
  await firstValueFrom(local.libraries.categories.set([{ id: 'A', name: 'A', state: 2, children }]));

  const typed = ownProblem(library, '墙面返碱');
  await firstValueFrom(variant.picked([...targets, typed]));
  // The recorded form has the item's words as its id but the same _id, by which withTyped
  // recognises it and adds no second entry.
  await firstValueFrom(variant.picked([variant.recorded(typed)]));
  await firstValueFrom(local.libraries.set([library]));

  // The path runs from category A through B to the library, so index 2 is the library and its
  // children are the problems on offer.
  const [path] = libraryPaths(await firstValueFrom(variant.tree()), 4);
  expect(path[2].children!.map(({ name }) => name)).toEqual(names);
});
