import type { HttpMethod } from '../core/connection/api-connection';

/** One argument of an operation, in call order. */
export interface OperationArgument {
  kind: 'path' | 'query' | 'form' | 'body';
  name: string;
}

/** What one operation line says. */
export interface Operation<Argument extends OperationArgument = OperationArgument> {
  method: HttpMethod;
  path: string;
  arguments: Argument[];
  tip: string;
}

/**
 * Reads an operation line: `VERB /path/{pathArgument}?query&query + body <- argument order | summary`.
 * Without an order of its own an operation takes the path arguments, the query arguments and the body.
 */
export function readOperation(basePath: string, line: string): Operation {
  const [request, tip = ''] = split(line, ' | ');
  const [call, order] = split(request, ' <- ');
  const [address, content] = split(call, ' + ');
  const [method, target = ''] = split(address, ' ');
  const [rest, query] = split(target, '?');
  const path = basePath + rest;
  const fields = /^form\((.*)\)$/.exec(content ?? '')?.[1];

  const standard: OperationArgument[] = [
    ...[...path.matchAll(/\{(\w+)\}/g)].map(([, name]) => ({ kind: 'path', name }) as const),
    ...(query?.split('&') ?? []).map((name) => ({ kind: 'query', name }) as const),
    ...(fields?.split(' ') ?? []).map((name) => ({ kind: 'form', name }) as const),
    ...(content === 'body' ? [{ kind: 'body', name: 'body' } as const] : []),
  ];
  return { method: method as HttpMethod, path, arguments: order ? reorder(standard, order) : standard, tip };
}

function reorder(standard: OperationArgument[], order: string): OperationArgument[] {
  const left = [...standard];
  return order.split(' ').map((word) => {
    const path = /^\{(\w+)\}$/.exec(word)?.[1];
    const at = left.findIndex(({ kind, name }) =>
      path ? kind === 'path' && name === path : kind !== 'path' && name === word,
    );
    return left.splice(at, 1)[0];
  });
}

function split(text: string, separator: string): [string, string?] {
  const at = text.indexOf(separator);
  return at < 0 ? [text] : [text.slice(0, at), text.slice(at + separator.length)];
}
