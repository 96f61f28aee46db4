import { VelmorEvent } from '@app/core/velmor-event';
import { withChosen } from './check-group';
import { bodyFor } from './evaluation-setup';

new VelmorEvent();

it.each([
  [{ extends: 1, id: '32101007' }, 2],
  [{ extends: 2, id: '32101007' }, 1],
  [{ id: '32101007' }, 3],
  [{ id: '' }, undefined],
  [undefined, undefined],
])('the project %o is overseen by body %s', (project, id) => {
  const bodies = ['', '', '32101'].map((label, index) => ({ id: index + 1, name: '', label }));
  expect(bodyFor(bodies, project)?.id).toBe(id);
});

it('a pick keeps the leader, hides a stored member, drops a new one and brings a removed one back', () => {
  const member = (userId: string, id: string | null, type = 1, isDeleted = false) => ({
    id,
    userId,
    userName: userId,
    type,
    isDeleted,
  });
  const group = [
    member('leader', null, 2),
    member('stored', 'M1'),
    member('new', null),
    member('removed', 'M2', 1, true),
  ];
  const chosen = ['removed', 'added', 'added'].map((name) => ({ accountNumber: name, name }));
  expect(withChosen(group, chosen)).toEqual([
    member('leader', null, 2),
    member('stored', 'M1', 1, true),
    member('removed', 'M2'),
    member('added', null),
  ]);
});
