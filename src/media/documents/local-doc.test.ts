/*
 * Runs LocalDoc.query() against a faked server and user, and checks which categories come through
 * and which documents each one gets.
 */
import { lastValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import type { AuthService } from '@app/core/user/auth-service';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalDoc } from './local-doc';

const category = (id: string, extend?: string) => ({ id, name: id, extend });
const file = (id: string, group: string) => ({ id, uniqueId: id, group, name: `${id}.pdf` });

it('shows each category to those for whom it is kept, with its documents', async () => {
  new VelmorEvent();
  const api = {
    libraries: {
      categories: () =>
        of([category('k1'), category('k2', 'STUVK50001'), category('k3', '00100001'), category('k4', 'MIRNA')]),
    },
    files: {
      query: () => of([file('law', 'doc-STUVK-k1-k3'), file('plan', 'doc-STUVK-k2'), file('none', 'doc-STUVK')]),
    },
  } as unknown as Api;
  const auth = {
    current: () => ({ enterprises: [{ id: 'STUVK50001' }], projects: [{ id: 'STUVK0100100001' }] }),
  } as unknown as AuthService;

  // The last answer is the one built from the faked server. k1 names nobody, k2 equals the
  // enterprise's id, and k3 is a part of the project's id; k4 matches neither and drops out. The
  // group of `law` contains both k1 and k3, so it appears twice, while that of `none` contains no
  // category's id.
  const categories = await lastValueFrom(new LocalDoc(api, 'STUVK50001', auth).query());
  expect(categories.map(({ id, children }) => [id, ...children.map(({ name }) => name)])).toEqual([
    ['k1', 'law.pdf'],
    ['k2', 'plan.pdf'],
    ['k3', 'law.pdf'],
  ]);
});
