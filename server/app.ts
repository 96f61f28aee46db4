/*
 * Builds the Fastify server that delivers the built app and answers its API, all from one set of
 * records, so two servers made without a given site share nothing. A request first gets its
 * address rewritten, then the headers for other origins, then its body parsed, and only then
 * reaches a handler. Failures and unknown addresses end in two common handlers, which answer as
 * JSON and pass to the log what a developer should see.
 */
import { fileURLToPath } from 'node:url';
import { constants } from 'node:zlib';
import compress from '@fastify/compress';
import multipart from '@fastify/multipart';
import files from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { Call, relayed } from './call';
import { addRoutes } from './routes';
import { settings } from './settings';
import { Site } from './site';
import { hazardDiagram, SUPERVISION_WEB_APP } from './site/station/hazard-diagram';

const megabyte = 1024 * 1024;

/** The build names these after what they hold. */
const HASHED_FILE = /[\\/](main|polyfills|styles|chunk)-[\w-]{8}\.(js|css)$/;

/** A server with records of its own. It tells `write` once what a developer should know. */
export async function createApp(
  write: (line: string) => void = () => undefined,
  site = new Site(),
): Promise<FastifyInstance> {
  const told = new Set<string>();
  const log = (line: string) => {
    if (!told.has(line)) write(line);
    told.add(line);
  };
  const app = fastify({
    bodyLimit: 512 * megabyte,
    exposeHeadRoutes: false,
    // "/api/document-server/1/api/v2/files" becomes "/api/v2/files" before routing, so one set of
    // routes serves both forms.
    rewriteUrl: ({ url = '/' }) => url.replace(/^\/api\/document-server\/\d+/, ''),
    routerOptions: { maxParamLength: 2000, querystringParser: readPairs },
  });

  await readBodies(app);
  // Has to be registered before the routes, since it attaches itself to each route as that is
  // added.
  await app.register(compress, {
    encodings: ['br', 'gzip'],
    globalDecompression: false,
    brotliOptions: { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } },
  });
  app.addHook('onRequest', allowOtherOrigins);
  answerFailures(app, log);

  await app.register(files, {
    root: fileURLToPath(new URL('../dist', import.meta.url)),
    cacheControl: false,
    // A hashed name changes with its content, so such a file may be kept for a year. The others,
    // such as index.html, must be asked for again, or a browser would hold on to old names.
    setHeaders: (response, path) =>
      response.setHeader('cache-control', HASHED_FILE.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache'),
  });
  app.get('/settings.json', (request, reply) => reply.send(settings(new Call(site, request, reply))));
  app.get(`${SUPERVISION_WEB_APP}/app/index.html`, (_, reply) => reply.type('text/html').send(hazardDiagram(site)));
  await addRoutes(app, site, log);
  return app;
}

async function readBodies(app: FastifyInstance): Promise<void> {
  // Must come before multipart is registered, whose own parser it would otherwise remove as well.
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_, text, done) => {
    try {
      // An empty body counts as none, where Fastify's own parser would refuse it.
      done(null, text ? JSON.parse(text as string) : undefined);
    } catch (error) {
      // Without the status, malformed JSON would be answered and logged as a failure of the
      // server, with 500.
      done(Object.assign(error as Error, { statusCode: 400 }));
    }
  });
  app.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_, text, done) =>
    done(null, readPairs(text as string)),
  );
  await app.register(multipart, { limits: { fileSize: 512 * megabyte } });
}

/** The app may come from another address than its server, as on a phone. */
async function allowOtherOrigins({ method }: FastifyRequest, reply: FastifyReply): Promise<unknown> {
  reply.headers({
    'access-control-allow-origin': '*',
    'access-control-allow-headers': 'authorization, content-type',
    'access-control-expose-headers': 'version, uri',
  });
  // Sending the reply in the hook ends a preflight here, before any handler could ask for the
  // token that it does not carry.
  if (method === 'OPTIONS') return reply.code(204).send();
  return undefined;
}

function answerFailures(app: FastifyInstance, log: (line: string) => void): void {
  app.setErrorHandler<Error & { statusCode?: number }>((error, { method, url }, reply) => {
    const code = error.statusCode ?? 500;
    if (code >= 500) log(`${method} ${url} failed: ${error.stack}`);
    return reply.code(code).send({ code, msg: error.message, message: error.message });
  });
  app.setNotFoundHandler(({ method, url, headers }, reply) => {
    if (headers[relayed]) {
      log(`${method} ${url}: no outside server has a handler for it: answers an empty list`);
      return reply.send([]);
    }
    log(`${method} ${url}: no such address`);
    return reply.code(404).send({ code: 404, msg: '地址不存在', message: '地址不存在' });
  });
}

/** A bare "+" is a space, except in the signature of a file's address. */
function readPairs(text: string): Record<string, string> {
  // "qd=a+b&name=c+d" gives "a+b" for qd, but "c d" for name.
  const readable = text.replace(/\bqd=[^&]*/g, (signature) => signature.replaceAll('+', '%2B'));
  return Object.fromEntries(new URLSearchParams(readable));
}
