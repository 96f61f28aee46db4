import { firstValueFrom } from 'rxjs';
import { LocalFiles } from './local-files';
import { LocalTable } from './local-table';

/** The group of photos that no record has yet, and the table in which they lie. */
interface Draft {
  id: string;
  table: string;
}

/** The groups whose forms are open. */
const open = new Set<string>();
const drafts = () => new LocalTable<Draft>('draft_photos');

/** Writes down that the photos of a group go with their form: an app that ends before the form leaves them behind. */
export async function noteDraft({ table }: LocalFiles, group: string): Promise<void> {
  open.add(group);
  await firstValueFrom(drafts().addOrUpdate({ id: group, table }));
}

/** Comes before the saving of their record: a record that is saved must never lose its photos. */
export async function forgetDraft(group: string): Promise<void> {
  await firstValueFrom(drafts().delete(group));
  open.delete(group);
}

/** Deletes the photos of the forms that were open when the app ended. No record has them, and no page shows them. */
export async function dropAbandonedDrafts(): Promise<void> {
  for (const { id, table } of await firstValueFrom(drafts().findAll((draft) => !open.has(draft.id)))) {
    await firstValueFrom(new LocalFiles(null, '', table).removeAll(({ group }) => group === id));
    await forgetDraft(id);
  }
}
