import 'fake-indexeddb/auto';
import { firstValueFrom } from 'rxjs';
import type { Api } from '../src/api/api';
import { AppConfig } from '../src/core/app-config';
import { LocalFileStore } from '../src/core/local/local-file-store';
import { LocalMeasure } from '../src/core/local/modules/local-measure';
import { Tables } from '../src/core/local/tables';
import { Velmor } from '../src/core/velmor';
import { VelmorEvent } from '../src/core/velmor-event';

/** How a large region behaves: so many marks on its drawings, each with a measured point in one of the checks. */
const MARKS = 50_000;
const MARKS_A_ROOM = 10;

new VelmorEvent();
Velmor.config = new AppConfig();
const module = new LocalMeasure({} as Api, 'STUVK', 'STUVK010010000100001', 1, 'biz1', 1, 1);
const library = { id: '00000000010000100001', name: '墙面' };
const drawing = { drawingId: 'floor' };

const roomOf = (number: number) => ({ id: module.regionId + String(number).padStart(10, '0') });
const mark = (number: number) => ({
  id: Velmor.uuid(),
  uniqueId: drawing.drawingId,
  group: module.getLocalGeoGroup(roomOf(Math.floor(number / MARKS_A_ROOM)), library, null, drawing, 0),
  geometry: `-${70 + (number % 90)},${40 + (number % 160)}`,
  aliasName: String(number),
});

const marks = Array.from({ length: MARKS }, (_, number) => mark(number));
const checks = Array.from({ length: MARKS / MARKS_A_ROOM }, (_, number) => {
  const room = roomOf(number);
  const matter = module.newMatter(Velmor.uuid(), room, library, null, 2, null, 1, 1);
  const target = module.newTargetValue(module.newLibraryValue(matter, room, library.id), room, `${library.id}00001`);
  for (const { id } of marks.slice(number * MARKS_A_ROOM, (number + 1) * MARKS_A_ROOM))
    module.newTargetValuePoint(target, id, '', -70, 40, drawing.drawingId).values = ['3'];
  return matter;
});
await firstValueFrom(module.localGeo.set(marks));
await firstValueFrom(module.matters.set(checks));

/** Opens the region like an app that has just started: new tables on the same files know nothing yet. */
async function open() {
  const tables = new Tables(Tables.app.files);
  const localGeo = new LocalFileStore(module.localGeo.local.settings, tables);
  const matters = new LocalFileStore(module.matters.local.settings, tables);
  const start = performance.now();
  const [rows] = await Promise.all([firstValueFrom(localGeo.findAll()), firstValueFrom(matters.findAll())]);
  return { localGeo, rows, time: performance.now() - start };
}

// The fastest of several times is the one that other programs have disturbed least.
const openings = [await open(), await open(), await open(), await open()];
const [{ localGeo, rows, time }] = openings.sort((one, other) => one.time - other.time);
console.log(`Opening a region of ${rows.length} rows: ${Math.round(time)} ms`);

let pause = 0;
let last = performance.now();
const watch = setInterval(() => {
  pause = Math.max(pause, performance.now() - last);
  last = performance.now();
});
await firstValueFrom(localGeo.addOrUpdate(mark(MARKS)));
clearInterval(watch);
console.log(`Adding one row keeps the app from answering for ${Math.round(pause)} ms at most`);
