/** What a choice or a capture fails with when the user gives it up. */
export const CANCELLED = 'cancel';

export interface FileChoice {
  /** Content types or endings, as the browser's file dialog takes them. */
  accept?: string;
  multiple?: boolean;
  /** Opens the camera, where the browser has one. */
  useCamera?: boolean;
}

/** Opens the browser's file dialog, which it allows only shortly after a tap. */
export function chooseFiles({ accept = '', multiple = false, useCamera }: FileChoice = {}): Promise<File[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept, multiple, hidden: true });
  if (useCamera) input.setAttribute('capture', 'environment');
  // Some browsers forget an input that is not in the page.
  document.body.append(input);
  const choice = new Promise<File[]>((resolve, reject) => {
    input.onchange = () => resolve([...input.files!]);
    input.oncancel = () => reject(CANCELLED);
  });
  input.click();
  return choice.finally(() => input.remove());
}
