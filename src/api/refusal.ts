/** Throws what a server answers with status 200 although it has not taken an upload. */
export function throwIfRefused(answer: unknown): void {
  if (answer === false) throw new Error('the server has refused the upload');
  // The login page of a wireless network answers every request with success.
  if (typeof answer === 'string' && answer.trimStart().startsWith('<')) throw answer;
  const { code, msg } = (answer ?? {}) as { code?: unknown; msg?: unknown };
  if (typeof code === 'number' && code >= 400 && msg !== undefined) throw answer;
}
