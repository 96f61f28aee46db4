/** Throws what is answered with status 200 although the server has not done what it was asked. */
export function throwIfRefused(answer: unknown): void {
  if (answer === false) throw new Error('the server has refused the upload');
  // The login page of a wireless network answers every request with success: the server itself has not been reached.
  if (typeof answer === 'string' && answer.trimStart().startsWith('<'))
    throw { status: 0, message: '连不上服务器，当前网络可能需要先登录' };
  const { code, msg } = (answer ?? {}) as { code?: unknown; msg?: unknown };
  if (typeof code === 'number' && code >= 400 && msg !== undefined) throw answer;
}

/** Nobody has answered: no connection, or a gateway whose server is away. What was sent may have arrived. */
export const isUnanswered = (failure: any): boolean => [0, 502, 503, 504].includes(failure?.status ?? failure?.code);
