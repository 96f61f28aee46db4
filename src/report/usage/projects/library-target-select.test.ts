/*
 * Checks how the sheet restores a confirmed choice when its tree is replaced.
 */
import { TestBed } from '@angular/core/testing';
import { LibraryTargetSelectComponent } from './library-target-select.component';

it('reopens with what was confirmed, as far as the tree still has it', () => {
  const [a, b] = [{ id: 'a' }, { id: 'b' }];
  const company = { id: 'c', children: [a, b] };
  // The class is created directly, and its viewChild call needs an injection context.
  const sheet = TestBed.runInInjectionContext(() => new LibraryTargetSelectComponent<{ id: string }>());
  const reopened = (items: (typeof company)[]) => {
    sheet.items = items;
    sheet.open();
    return [sheet.path.length, ...[...sheet.ticked].map(({ id }) => id)];
  };

  reopened([company]);
  sheet.itemClick(company);
  sheet.toggleSelect(b);
  sheet.submit();
  sheet.open();
  // Ticked but not confirmed, so a must not appear below.
  sheet.toggleSelect(a);
  sheet.close();

  // The clones are new objects, so this passes by id alone. Next, b is gone but its company
  // remains; last, the company is gone and b is not searched for elsewhere.
  expect(reopened(structuredClone([company]))).toEqual([1, 'b']);
  expect(reopened([{ id: 'c', children: [a] }])).toEqual([1]);
  expect(reopened([{ id: 'other', children: [b] }])).toEqual([0]);
});
