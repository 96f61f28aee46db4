/*
 * Plays a lost answer against each reply that the server can give when the next upload asks for
 * the row. The first upload leaves the row in doubt; the second accepts it, sends it again or
 * fails before sending, depending on that reply.
 */
import { firstValueFrom, lastValueFrom, of, throwError } from 'rxjs';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { LocalTable } from '../local-table';
import { AppendedRows } from './appended-rows';
import { UploadOutcome } from './upload-outcome';

const failing = (status: number) => throwError(() => ({ status }));

beforeEach(() => {
  new VelmorEvent();
  Velmor.error = (tell) => (failure) => tell?.(failure);
});

it.each([
  ['says that it has the row', of(true), 'nothing'],
  ['says that it lacks the row', of(false), 'sent again'],
  ['does not know the question', failing(404), 'sent again'],
  ["can't be reached", failing(0), 'failed'],
  ['is away behind its gateway', failing(503), 'failed'],
])('after a lost answer, a server that %s', async (name, answer, outcome) => {
  const table = new LocalTable<{ id: string }>(`logs of a server that ${name}`);
  await firstValueFrom(table.append([{ id: 'a' }]));
  const rows = new AppendedRows(table);
  // With nothing left to send, the one-by-one upload completes without a value, and lastValueFrom
  // would reject without the default.
  const upload = (send: () => ReturnType<typeof failing>) =>
    lastValueFrom(rows.upload(send, new UploadOutcome(), true, () => answer).observe, { defaultValue: null });
  await expect(upload(() => failing(0))).rejects.toEqual({ status: 0 });

  // Counts requests, not attempts to upload: it stays 0 when the question itself fails, as with
  // 503.
  let sent = 0;
  const ends = await upload(() => of(++sent) as never).then(
    () => (sent ? 'sent again' : 'nothing'),
    () => 'failed',
  );
  expect([ends, sent, await firstValueFrom(rows.has('a'))]).toEqual([
    outcome,
    outcome === 'sent again' ? 1 : 0,
    outcome !== 'failed',
  ]);
});
