/*
 * Compares the package lists that the desktop opens for a site with those of the table of stores,
 * taking constructor name and table together as a list's identity.
 */
import 'fake-indexeddb/auto';
import { expect, it } from 'vitest';
import { Api } from '../../src/api/api';
import { AppConfig } from '../../src/core/app-config';
import { ApiConnection } from '../../src/core/connection/api-connection';
import { Velmor } from '../../src/core/velmor';
import { openPackageLists } from '../../src/desktop/packages/package-lists';
import { Http } from '../../src/platform/http';
import { stores } from './stores';

it('has a line for every package list that marks a tile', async () => {
  Velmor.config = new AppConfig();
  const api = new Api(Velmor, new ApiConnection(new Http()));
  const kindOf = (list: { table: string }) => `${list.constructor.name} ${list.table}`;
  const tried = Object.values(stores).map((store) => kindOf(store.packages(api, 'STUVK')));
  const lists = await openPackageLists(api, 'STUVK');
  // Fails only for opened lists without a store and names them; a store whose list wasn't opened
  // passes.
  expect(lists.map(({ local }) => kindOf(local)).filter((kind) => !tried.includes(kind))).toEqual([]);
});
