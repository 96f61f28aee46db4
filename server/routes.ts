/*
 * Registers a Fastify route for each operation of the REST clients and for each handler that is
 * named by method and path. The handlers are loaded once, before the routes are made, and each
 * route is tied to its handler at registration. A request's path, query, form and body values are
 * gathered under the operation's argument names and passed on with a `Call`, and the result goes
 * out as JSON.
 */
import { readdir } from 'node:fs/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { clients } from '../src/api/clients';
import { readOperation, type Operation } from '../src/api/operation';
import { Call } from './call';
import { page } from './page';
import { md5 } from './secrets';
import type { Site } from './site';

type AnyHandler = (values: Record<string, unknown>, call: Call) => unknown;

/** What the app asks before a login, and what page elements and outside services are asked without a token. */
const needsNoLogin =
  /^security\.(token|validateCode|sendMobileVerificationCode|checkVerificationCode)$|^files\.(content|thumb|viewer)|^\w+ \/(?!api\/v2\/)/;

/** Answers every operation of the REST clients, and the lines of the servers behind relay and proxy. */
export async function addRoutes(app: FastifyInstance, site: Site, log: (line: string) => void): Promise<void> {
  const handlers = await loadHandlers();
  const operations = Object.entries(clients).flatMap(([member, { operations }]) =>
    Object.entries<Operation>(operations).map(([name, operation]) => [`${member}.${name}`, operation] as const),
  );
  // A handler key that contains " /" is itself a method and a path, and `readOperation` makes its
  // operation from that line. Keys such as `security.token` belong to a client member instead.
  const outside = [...handlers.keys()].filter((name) => name.includes(' /'));

  for (const [name, operation] of [...operations, ...outside.map((line) => [line, readOperation('', line)] as const)]) {
    const answer = handlers.get(name) ?? answerNothing(name, operation, log);
    app.route({
      method: operation.method,
      url: operation.path.replace(/\{(\w+)\}/g, ':$1'),
      async handler(request, reply) {
        const call = new Call(site, request, reply);
        // The test looks at the operation's name, not at the requested URL.
        if (!needsNoLogin.test(name)) call.authenticate();
        const result = await answer(readValues(operation, request), call);
        // A handler that returns the reply has answered by itself, so nothing may be sent after
        // it.
        if (result === reply) return reply;
        // `JSON.stringify(undefined)` gives no text, so a handler without a result answers `null`.
        const text = JSON.stringify(result ?? null);
        if (request.method === 'GET') reply.headers({ version: md5(text), uri: call.origin + request.url });
        return reply.type('application/json; charset=utf-8').send(text);
      },
    });
  }
}

async function loadHandlers(): Promise<Map<string, AnyHandler>> {
  const folder = new URL('handlers/', import.meta.url);
  // Tests beside the handlers are left out, since importing them would run them.
  const files = (await readdir(folder, { recursive: true })).filter((name) => /(?<!\.test)\.ts$/.test(name));
  const modules = await Promise.all(files.map((name) => import(new URL(name, folder).href)));
  // Each export is an object of handlers by name. Where two modules use one name, the later entry
  // wins.
  return new Map(modules.flatMap((module) => Object.values<object>(module)).flatMap((one) => Object.entries(one)));
}

/** The server behind this one reads the names of query values in any case. */
function readValues(operation: Operation, { params, query, body }: FastifyRequest): Record<string, unknown> {
  const asked = new Map(Object.entries(query as object).map(([name, value]) => [name.toLowerCase(), value]));
  const read = {
    path: (name: string) => (params as Record<string, string>)[name],
    query: (name: string) => asked.get(name.toLowerCase()),
    form: (name: string) => (body as Record<string, string>)[name],
    body: () => body,
  };
  const values: Record<string, unknown> = {};
  // Where a name is listed twice, the first value that is neither null nor undefined stays.
  for (const { kind, name } of operation.arguments) values[name] ??= read[kind](name);
  return values;
}

function answerNothing(name: string, operation: Operation, log: (line: string) => void): AnyHandler {
  // Callers with a limit or page size expect the page object, others a bare array.
  const isPaged = operation.arguments.some((argument) => /^(limit|pagesize)$/i.test(argument.name));
  return () => {
    log(`${name} (${operation.tip || operation.path}) has no handler: answers an empty list`);
    return isPaged ? page([]) : [];
  };
}
