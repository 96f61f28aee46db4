import { PointResult, type BatchRecord } from '../src/api/v2/checks/batch.model';
import { Site } from './site';
import { building, numbered, project, projectsBySite, regions } from './site/base/regions';
import { acceptedFloors } from './site/quality/accepted-floors';
import { problemId, type Matter } from './site/quality/check-records';
import { firstProblems } from './site/quality/problems';

/** The first stage of the first project. */
const STAGE = 'STUVK010010000100001';
const BUILDINGS = 40;
const FLOORS = 33;
const ROOMS = 8;
const PROJECTS = 400;

/**
 * The small site's records many times over, to feel what a big site asks of a phone. Whatever is made of one of these
 * tables grows with it.
 */
const multiplied = new Map<unknown, (site: Site) => unknown>([
  [regions, bigRegions],
  [firstProblems, (site) => spread(site, firstProblems(site), 2, 300)],
  [acceptedFloors, (site) => spread(site, acceptedFloors(site), 3, 770, allPassed(acceptedFloors(site)))],
]);

export class BigSite extends Site {
  override get<Records>(make: (site: Site) => Records): Records {
    return super.get((multiplied.get(make) as typeof make | undefined) ?? make);
  }
}

const listOf = <T>(length: number, make: (index: number) => T) => Array.from({ length }, (_, index) => make(index));

/** What the small site has keeps its place, and with it its id. */
function bigRegions() {
  const bySite = projectsBySite();
  const projects = bySite['STUVK'];
  const { children: parts = [] } = projects[0].children![0];
  const tower = (name: string, tags?: string) => building(name, FLOORS, tags, ROOMS);
  parts.splice(0, 3, ...parts.slice(0, 3).map(({ name, tags }) => tower(name, tags)));
  parts.push(...listOf(BUILDINGS - 3, (index) => tower(`${index + 6}#楼`)));
  projects.push(
    ...listOf(PROJECTS - projects.length, (index) => {
      const [row, column] = [Math.floor(index / 20), index % 20];
      return project(
        `临江安置房${index + 1}号地块`,
        114 + column / 100,
        22.5 + row / 100,
        `临江市安居路${index + 1}号`,
      );
    }),
  );
  return numbered(bySite);
}

interface Work {
  batch: BatchRecord;
  matter?: Matter;
}

/**
 * The stage's work is on some floors of one building. Here it is as well on the floors above them, and in the other
 * buildings, until there are so many copies.
 */
function spread<Row extends Work>(site: Site, work: Row[], floors: number, copies: number, template = work): Row[] {
  const own = template.filter(({ batch }) => batch.regionId.startsWith(STAGE));
  const home = own[0].batch.regionId.slice(0, STAGE.length + 5);
  const buildings = site.get(regions).all(({ parentId, tags }) => parentId === STAGE && tags);
  const nameOf = ({ regionId }: BatchRecord) => site.get(regions).find(regionId)!.name;

  const made = listOf(copies, (copy) => {
    const building = buildings[copy % buildings.length].id;
    const story = Math.floor(copy / buildings.length);
    const storeys = Math.floor(FLOORS / floors);
    const up = (story % storeys) * floors;
    if (building === home && !story) return [];
    const idOf = (id: string) => id.slice(0, -4) + copy.toString(16).padStart(4, '0');
    const texts = new Map(own.flatMap(({ matter }) => problemIds(matter, idOf)));
    const rename = (text: string) => {
      if (!texts.has(text))
        texts.set(
          text,
          text
            .replace(/[0-9a-f]{32}/g, (id) => texts.get(id) ?? idOf(id))
            .replace(
              new RegExp(`${home}(\\d{5})`),
              (_, floor) => building + String(Number(floor) + up).padStart(5, '0'),
            ),
        );
      return texts.get(text)!;
    };
    return own.map((row) => {
      const { batch, ...rest } = renamed(row, rename);
      const name = batch.name === nameOf(row.batch) ? nameOf(batch) : batch.name;
      const batchNo = batch.batchNo! + 5 * Math.floor(story / storeys);
      return { ...rest, batch: { ...batch, name, batchNo } } as Row;
    });
  });
  return [...work, ...made.flat()];
}

/** A problem's id is made of others. */
const problemIds = (matter: Matter | undefined, idOf: (id: string) => string) =>
  (matter?.libraries ?? [])
    .flatMap(({ targets }) => targets.flatMap(({ values }) => values))
    .map(({ id, targetId }): [string, string] => [
      problemId(matter!.id, targetId, id),
      problemId(idOf(matter!.id), targetId, idOf(id)),
    ]);

/** A copy in which all texts are renamed. */
function renamed<T>(value: T, rename: (text: string) => string): T {
  if (typeof value === 'string') return rename(value) as T;
  if (!value || typeof value !== 'object') return value;
  const copy = (Array.isArray(value) ? [...value] : { ...value }) as T;
  for (const key in copy) copy[key] = renamed(copy[key], rename);
  return copy;
}

const allPassed = <Row>(rows: Row[]): Row[] =>
  JSON.parse(JSON.stringify(rows), (key, value) => (key === 'result' ? PointResult.Pass : value));
