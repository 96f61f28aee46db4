/** Part of the app could not be fetched. A browser doesn't ask for it again before the page is loaded anew. */
export function isFailedImport(failure: unknown): boolean {
  const text = failure instanceof TypeError ? failure.message : '';
  return /dynamically imported module|importing a module script/i.test(text);
}
