/*
 * Feeds `readOrigin` with bytes from a base64 string and checks the time, the position and the
 * empty answer for data it cannot read.
 */
import { readOrigin } from './photo-origin';

/** Only what a camera writes about a picture, not the picture. */
const ABOUT =
  '/9j/4QC6RXhpZgAASUkqAAgAAAACAGmHBAABAAAAJgAAACWIBAABAAAATAAAAAAAAAABAAOQAgAUAAAAOAAAAAAAAAAyMDI2OjA1OjIwIDA5OjMwOjE1AAQAAQACAAIAAABOAAAAAgAFAAMAAACCAAAAAwACAAIAAABFAAAABAAFAAMAAACaAAAAAAAAABYAAAABAAAAHgAAAAEAAAAAAAAAAQAAAHIAAAABAAAAAwAAAAEAAAAAAAAAAQAAAP/Z';

it('tells when and where a photo was taken', async () => {
  const { time, position } = await readOrigin(blob(ABOUT));
  // Neither side names a time zone, so both are read as local time and the test holds anywhere.
  expect(time).toEqual(new Date('2026-05-20T09:30:15'));
  expect(position).toEqual([114.05, 22.5]);
});

it.each(['0000:00:00 00:00:00', '1970:01:01 08:00:00', '    :  :     :  :  '])(
  'takes no time from a clock that was never set: %s',
  async (time) => {
    // Each replacement has 19 characters like the original, so the lengths and offsets in the data
    // stay right.
    const { time: taken } = await readOrigin(blob(btoa(atob(ABOUT).replace('2026:05:20 09:30:15', time))));
    expect(taken).toBeUndefined();
  },
);

it('tells nothing of a picture that carries nothing', async () => {
  expect(await readOrigin(blob(btoa('no photo')))).toEqual({});
});

function blob(base64: string): Blob {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  return { arrayBuffer: async () => bytes.buffer } as Blob;
}
