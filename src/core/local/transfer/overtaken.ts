import { idText, type RecordId } from '../storage/record-id';
import { UploadQuestion } from './upload-question';

/** A record that waits although nothing can follow on its subject any more. */
export interface Overtaken {
  id: RecordId;
  why: string;
}

/** Those that the user has kept. */
const kept = new Set<string>();

/** Asks whether to delete such records, of each once until the app ends. */
export function askToDelete<One extends Overtaken>(overtaken: One[], remove: (some: One[]) => Promise<unknown>): void {
  const open = overtaken.filter(({ id }) => !kept.has(idText(id)));
  if (!open.length) return;
  const reasons = [...new Set(open.map(({ why }) => why))];
  throw new UploadQuestion(`${reasons.join('；')}。是否删除本机待上传的相关记录？`, {
    yes: () => remove(open),
    no: async () => open.forEach(({ id }) => kept.add(idText(id))),
  });
}
