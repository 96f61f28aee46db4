import { map, type Observable } from 'rxjs';
import type { Dialogs } from '@app/core/dialogs';
import { toast } from '@app/core/toast';

/** These part the brands and models of a material where it is stored. */
const SEPARATORS = /[,|:]/;

/** Yields what was typed. The alert stays open while that is nothing, or nothing that will do. */
export function askText(
  dialogs: Dialogs,
  header: string,
  message = '',
  willDo: (text: string) => boolean = () => true,
): Observable<string> {
  const accepts = ({ name }: { name: string }) => !!name.trim() && willDo(name);
  return dialogs
    .prompt([{ name: 'name', attributes: { 'aria-label': header } }], { header, message, accepts })
    .pipe(map(({ name }) => name.trim()));
}

export const askBrand = (dialogs: Dialogs) => askText(dialogs, '自定义品牌', '请输入品牌名称', isOneName);

export const askModel = (dialogs: Dialogs) => askText(dialogs, '自定义型号', '请输入型号名称', isOneName);

function isOneName(text: string): boolean {
  if (SEPARATORS.test(text)) toast('名称不能包含英文的逗号、竖线或冒号');
  return !SEPARATORS.test(text);
}
