/*
 * Takes in uploaded files, lists them and hands out their bytes, whole or in part. An upload
 * becomes a record in one table and its bytes in another, joined by a generated `uniqueId`; the
 * record's own `id` may come from the form instead. Queries and deletion work on the records,
 * while handing out needs both halves and an address that is still fresh. One content function
 * serves the plain, thumbnail and viewer operations alike.
 */
import { randomUUID } from 'node:crypto';
import type { Call } from '../../call';
import { now } from '../../dates';
import { answers, outsideAnswers } from '../../handlers';
import { Refusal } from '../../refusal';
import { isFresh } from '../../secrets';
import { contents, contentUrl, files } from '../../site/files';

/** Only the app knows how to sign an address, and it does so anew for each request. */
function content({ uniqueId }: { uniqueId: string }, { site, request, reply }: Call) {
  const { qd = '' } = request.query as { qd?: string };
  if (!isFresh(qd)) throw new Refusal(403, '文件地址已过期');
  const [file] = site.get(files).having('uniqueId', uniqueId);
  const whole = site.get(contents).get(uniqueId);
  if (!file || !whole) throw new Refusal(404, '文件不存在');

  reply.type(file.type).header('accept-ranges', 'bytes').header('cache-control', 'max-age=3600');
  // An uploaded page or drawing may hold a script, and the app's own data lies on this origin.
  reply.header('content-security-policy', 'sandbox');
  // Without a range header, or with one of another form such as several ranges, both parts stay
  // undefined and the whole file is sent.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(request.headers.range ?? '') ?? [];
  if (!first && !last) return reply.send(whole);
  // Without a first byte the number counts from the end: `bytes=-500` of 2000 bytes gives 1500 to
  // 1999.
  const from = first ? Number(first) : Math.max(0, whole.length - Number(last));
  // An end beyond the file is cut to its last byte: `bytes=1900-5000` of 2000 bytes ends at 1999.
  const to = first && last ? Math.min(Number(last), whole.length - 1) : whole.length - 1;
  // `bytes=2000-` of 2000 bytes starts after the last byte, 1999, and cannot be met.
  if (from > to) return reply.code(416).header('content-range', `bytes */${whole.length}`).send();
  return reply
    .code(206)
    .header('content-range', `bytes ${from}-${to}/${whole.length}`)
    .send(whole.subarray(from, to + 1));
}

function deleteFile({ id }: { id: string }, { site }: Call): boolean {
  site.get(files).delete([id]);
  return true;
}

export default answers({
  'files.query': ({ group = '', startWith }, { site }) =>
    startWith === 'true'
      ? site.get(files).all((file) => file.group.startsWith(group))
      : site.get(files).having('group', group),

  'files.get': ({ id }, { site }) => {
    const file = site.get(files).find(id);
    if (!file) throw new Refusal(404, '文件不存在');
    return file;
  },

  'files._delete': deleteFile,

  /** The form holds the record's fields and the file, whose field is named after the file. */
  'filesPost.apiV2FilesPost': async (_, { site, request, user }) => {
    const fields: Record<string, string> = {};
    let uploaded: { name: string; type: string; bytes: Buffer } | undefined;
    // A file part has to be read out before the next part can arrive, hence the wait for its
    // buffer inside the loop. Of several files the last one counts.
    for await (const part of request.parts())
      if (part.type === 'file') uploaded = { name: part.filename, type: part.mimetype, bytes: await part.toBuffer() };
      else fields[part.fieldname] = String(part.value);
    if (!uploaded) throw new Refusal(400, '没有文件');

    const uniqueId = randomUUID();
    // The order matters: the form may replace the name, time and display name above the spread,
    // but not what stands below it.
    const record = {
      name: uploaded.name,
      creationTime: now(),
      displayName: user.name,
      ...fields,
      id: fields['id'] || uniqueId,
      group: fields['group'] ?? '',
      type: uploaded.type,
      creatorUserId: String(user.id),
      uniqueId,
      url: contentUrl(uniqueId),
    };
    site.get(contents).set(uniqueId, uploaded.bytes);
    site.get(files).put([record]);
    return record;
  },

  'files.content': content,
  'files.content_1': content,
  'files.content_2': content,
  'files.content_3': content,
  'files.thumb': content,
  'files.viewer': content,
});

export const documentServers = outsideAnswers({
  'POST /api/v2/files/{id} + body': deleteFile,
});
