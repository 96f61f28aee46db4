/*
 * Fills the app's local stores with made-up measuring data and times work on them. The fill
 * functions write marks and matters, and the timing functions then read, change or upload through
 * stores made anew on the same files. A fill must therefore come before the timings that read its
 * data. Reading and uploading give a duration, while saving gives the longest stretch in which the
 * thread couldn't answer.
 */
import { firstValueFrom, of, type Observable } from 'rxjs';
import type { Api } from '../src/api/api';
import { AppConfig } from '../src/core/app-config';
import type { ApiConnection } from '../src/core/connection/api-connection';
import { LocalFiles } from '../src/core/local/local-files';
import { LocalMeasure } from '../src/core/local/modules/local-measure';
import { LocalFileStore } from '../src/core/local/storage/local-file-store';
import { Tables } from '../src/core/local/storage/tables';
import { Velmor } from '../src/core/velmor';
import { VelmorEvent } from '../src/core/velmor-event';

// The part of bench.ts that runs in the browser.

/** The longest time without an answer during a save, in milliseconds: in the first, a middling and the worst one. */
export interface Stalls {
  first: number;
  usual: number;
  worst: number;
}

const SAVES = 15;
const MARKS_A_ROOM = 10;

new VelmorEvent();
Velmor.config = new AppConfig();
const module = new LocalMeasure({} as Api, 'STUVK', 'STUVK010010000100001', 1, 'biz1', 1, 1);
const library = { id: '00000000010000100001', name: '墙面' };
const drawing = { drawingId: 'floor' };

/**
 * Room 7 is the region's id followed by 0000000007.
 */
const roomOf = (number: number) => ({ id: module.regionId + String(number).padStart(10, '0') });
/**
 * Ten marks in a row share a room: number 23 belongs to room 2. The remainders spread the marks
 * over the drawing and repeat in time; number 95 lies at "-75,135".
 */
const mark = (number: number) => ({
  id: Velmor.uuid(),
  uniqueId: drawing.drawingId,
  group: module.getLocalGeoGroup(roomOf(Math.floor(number / MARKS_A_ROOM)), library, null, drawing, 0),
  geometry: `-${70 + (number % 90)},${40 + (number % 160)}`,
  aliasName: String(number),
});

/**
 * Builds one matter from the inside out: a library value in the matter, a target value in that,
 * and in it one measured point for each mark, linked by the mark's id.
 */
function matterOf(number: number, marks: { id: string }[]) {
  const room = roomOf(number);
  const matter = module.newMatter(Velmor.uuid(), room, library, null, 2, null, 1, 1);
  const target = module.newTargetValue(module.newLibraryValue(matter, room, library.id), room, `${library.id}00001`);
  for (const { id } of marks) module.newTargetValuePoint(target, id, '', -70, 40, drawing.drawingId).values = ['3'];
  return matter;
}

const listOf = <T>(length: number, make: (number: number) => T) => Array.from({ length }, (_, number) => make(number));

/** So many marks on the drawings, each with a measured point in one of the checks. */
export async function fillRegion(count: number): Promise<void> {
  const marks = listOf(count, mark);
  // Works for multiples of ten. With 25 marks the length of 2.5 is cut to 2, and the last five
  // marks would belong to no matter.
  const checks = listOf(count / MARKS_A_ROOM, (room) =>
    matterOf(room, marks.slice(room * MARKS_A_ROOM, (room + 1) * MARKS_A_ROOM)),
  );
  await firstValueFrom(restart().localGeo.set(marks));
  await firstValueFrom(restart().matters.set(checks));
}

/**
 * The marks serve here just for their ids and are not stored, so this fills the matters alone.
 */
export async function fillMatters(count: number, points: number): Promise<void> {
  await firstValueFrom(restart().matters.set(listOf(count, (room) => matterOf(room, listOf(points, mark)))));
}

/** The fastest of several times is the one that other programs have disturbed least. */
export async function openRegion(): Promise<number> {
  const times = [];
  while (times.length < 4) {
    // New stores in each round, made before the clock starts; otherwise later rounds could be
    // answered from what the first has read.
    const { localGeo, matters } = restart();
    const start = performance.now();
    await Promise.all([firstValueFrom(localGeo.findAll()), firstValueFrom(matters.findAll())]);
    times.push(performance.now() - start);
  }
  return Math.round(Math.min(...times));
}

export async function addMarks(): Promise<Stalls> {
  const { localGeo } = restart();
  // Reads once before measuring, so that the first save isn't charged with the first reading.
  await firstValueFrom(localGeo.find());
  return stallsOf((number) => localGeo.addOrUpdate(mark(number)));
}

export async function saveMatters(): Promise<Stalls> {
  const { matters } = restart();
  // Takes the eleventh matter, so at least eleven must have been filled in.
  const matter = await firstValueFrom(matters.find((_, index) => index === 10));
  // A new remark each time makes every save a real change.
  return stallsOf((number) => matters.addOrUpdate({ ...matter, remark: String(number) }));
}

/** The time that one of them takes on the phone, in milliseconds; the server answers at once. */
export async function sendPhotos(count: number): Promise<number> {
  // Answers each request immediately with a success, so no network time enters the result.
  const connection = { request: () => of({ status: 200, body: '{"uniqueId":"photo"}' }) } as unknown as ApiConnection;
  const files = new LocalFiles(null, module.enterpriseId, `photos-${count}`, connection);
  const photos = listOf(count, (number) => ({
    id: Velmor.uuid(),
    uniqueId: Velmor.uuid(),
    group: `problem-${number}`,
    name: '现场照片.png',
    url: 'data:image/png;base64,',
    creationTime: '2026-05-04T10:20:00',
  }));
  await firstValueFrom(files.append(photos));
  const start = performance.now();
  // The total is divided by SAVES, so the count must be at least 15 for a true average; further
  // photos only make the store larger.
  for (const photo of photos.slice(0, SAVES)) await firstValueFrom(files.uploadFile(photo));
  return Math.round((performance.now() - start) / SAVES);
}

/** Like an app that has just started: new tables on the same files know nothing yet. */
function restart() {
  const tables = new Tables(Tables.app.files);
  return {
    localGeo: new LocalFileStore(module.localGeo.local.settings, tables),
    matters: new LocalFileStore(module.matters.local.settings, tables),
  };
}

/**
 * Measures how long the thread is blocked, not how long a save takes. A timer looks at the clock
 * as often as it can, and the widest gap between two looks counts: looks at 0, 4, 64 and 68 ms
 * give a stall of 60.
 */
async function stallsOf(save: (number: number) => Observable<unknown>): Promise<Stalls> {
  const stalls: number[] = [];
  while (stalls.length < SAVES) {
    // A pause before each save, so that work still running from the last one has time to end.
    await new Promise((resolve) => setTimeout(resolve, 200));
    let stall = 0;
    let last = performance.now();
    const look = () => {
      stall = Math.max(stall, performance.now() - last);
      last = performance.now();
    };
    const watch = setInterval(look);
    await firstValueFrom(save(stalls.length));
    // The save may have blocked the timer right up to its end; this last look counts that gap too.
    look();
    clearInterval(watch);
    stalls.push(Math.round(stall));
  }
  // With 15 saves, index 7 of the sorted copy is the median. The original order is kept, as its
  // first entry is the first save.
  return { first: stalls[0], usual: stalls.toSorted((a, b) => a - b)[SAVES >> 1], worst: Math.max(...stalls) };
}
