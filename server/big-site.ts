import { PointResult, type BatchRecord } from '../src/api/v2/checks/batch.model';
import { MessageType } from '../src/api/v2/messages/push.model';
import { PartnerType } from '../src/api/v2/organisation/partner.model';
import { daysFromNow } from './dates';
import { Site } from './site';
import { messageIds, messages } from './site/base/messages';
import { units, type Unit } from './site/base/organisation';
import { people, type Person } from './site/base/people';
import { building, numbered, project, projectsBySite, regions } from './site/base/regions';
import { firstReports } from './site/dangerous/dangerous-projects';
import { hoistingMachines } from './site/dangerous/hoisting-machines';
import { files } from './site/files';
import { acceptedFloors } from './site/quality/accepted-floors';
import { problemId, type Matter } from './site/quality/check-records';
import { matters } from './site/quality/batches';
import { firstDeliveries } from './site/quality/material-batches';
import { firstProblems } from './site/quality/problems';
import { otherProjects } from './site/reports/other-projects';
import { Table } from './table';

const SITE = 'STUVK';
const STAGE = `${SITE}010010000100001`;
const BUILDINGS = 40;
const FLOORS = 33;
const ROOMS = 8;
const PROJECTS = 400;
const UNITS = 300;
const PEOPLE = 1500;
/** For each user. */
const MESSAGES = 5000;
/** Dangerous projects, hoisting machines and deliveries in the stage. */
const RECORDS = 500;

/**
 * The small site's records many times over, to feel what a big site asks of a phone. Each of these takes the place of
 * a table, and whatever is made of that table grows with it.
 */
const grown = new Map<unknown, (site: Site) => unknown>([
  [regions, bigRegions],
  [units, manyUnits],
  [people, manyPeople],
  [messages, manyMessages],
  [firstProblems, (site) => onAllFloors(site, firstProblems(site), 2, 300)],
  [acceptedFloors, (site) => onAllFloors(site, acceptedFloors(site), 3, 770, allPassed)],
  [otherProjects, (site) => inAllProjects(site, otherProjects(site))],
  [firstReports, (site) => repeated(firstReports(site))],
  [hoistingMachines, (site) => new Table(repeated(hoistingMachines(site).all()))],
  [firstDeliveries, (site) => repeated(firstDeliveries(site))],
]);

export class BigSite extends Site {
  /** Takes some seconds, for which no request shall wait. */
  constructor() {
    super();
    this.get(matters);
    this.get(files);
  }

  override get<Records>(make: (site: Site) => Records): Records {
    return super.get((grown.get(make) as typeof make | undefined) ?? make);
  }
}

const listOf = <T>(length: number, make: (index: number) => T) => Array.from({ length }, (_, index) => make(index));

/** What the small site has keeps its place, and with it its id. */
function bigRegions() {
  const bySite = projectsBySite();
  const projects = bySite[SITE];
  const { children: parts = [] } = projects[0].children![0];
  const tower = (name: string, tags?: string) => building(name, FLOORS, tags, ROOMS);
  parts.splice(0, 3, ...parts.slice(0, 3).map(({ name, tags }) => tower(name, tags)));
  parts.push(...listOf(BUILDINGS - 3, (index) => tower(`${index + 6}#楼`)));
  projects.push(
    ...listOf(PROJECTS - projects.length, (index) => {
      const [row, column] = [Math.floor(index / 20), index % 20];
      return project(`安居工程${index + 1}号地块`, 114 + column / 100, 22.5 + row / 100, `临江市安居路${index + 1}号`);
    }),
  );
  return numbered(bySite);
}

function manyUnits() {
  const own = units().all();
  const [builder] = own;
  return new Table<Unit>([
    ...own,
    ...listOf(UNITS - own.length, (index) => ({
      ...builder,
      id: SITE + (50003 + index),
      type: PartnerType.Construction,
      partnerType: 2,
      name: `宏筑建筑工程第${index + 1}分公司`,
      aliasName: `宏筑${index + 1}分`,
    })),
  ]);
}

/** Some in each unit, who can't sign in. */
function manyPeople() {
  const own = people().all();
  return new Table<Person>([
    ...own,
    ...listOf(PEOPLE - own.length, (index) => {
      const { userName, password, otherUnit, ...person } = own[1 + (index % (own.length - 1))];
      const [surname, name] = [own[1 + (Math.floor(index / 12) % 12)].name[0], person.name.slice(1)];
      const id = 2001 + index;
      return { ...person, id, name: surname + name, unit: String(50001 + (index % UNITS)), mobile: `1380000${id}` };
    }),
  ]);
}

/** More of the everyday ones. */
function manyMessages(site: Site) {
  const table = messages(site);
  for (const user of site.get(people).all(({ userName }) => userName)) {
    const own = table.all(({ userId }) => userId === user.id);
    const everyday = own.filter(({ extrasContent }) => extrasContent.MessageType === MessageType.General);
    table.put(
      listOf(MESSAGES - own.length, (index) => ({
        ...everyday[index % everyday.length],
        id: ++site.get(messageIds).last,
        creationTime: daysFromNow(-40 - Math.floor(index / 10), '18:00'),
      })),
    );
  }
  return table;
}

/** Records with short ids, such as "crane-1-placed", which end in the number of the copy. */
function repeated<Row extends { id: string; regionId?: string }>(rows: Row[]): Row[] {
  const own = rows.filter(({ regionId }) => regionId === STAGE);
  const copies = listOf(RECORDS - own.length, (index) => {
    const copy = Math.floor(index / own.length) + 2;
    return renamed(own[index % own.length], (text) =>
      text.replace(/^(dangerous|report|crane|delivery)-\d+/, `$&.${copy}`),
    );
  });
  return [...rows, ...copies];
}

type Work = { batch: BatchRecord } & ({ matter: Matter } | { matters: Matter[] });

/**
 * The stage's work is on some floors of one building. Here it is as well on the floors above them, and in the other
 * buildings, until there are so many copies.
 */
function onAllFloors<Row extends Work>(
  site: Site,
  work: Row[],
  floors: number,
  copies: number,
  prepare = (rows: Row[]) => rows,
) {
  const own = prepare(work.filter(({ batch }) => batch.regionId.startsWith(STAGE)));
  const home = own[0].batch.regionId.slice(0, STAGE.length + 5);
  const buildings = site.get(regions).all(({ parentId, tags }) => parentId === STAGE && tags);
  const storeys = Math.floor(FLOORS / floors);
  const made = listOf(copies, (copy) => {
    const { id } = buildings[copy % buildings.length];
    const storey = Math.floor(copy / buildings.length);
    if (id === home && !storey) return [];
    const up = (storey % storeys) * floors;
    const move = (place: string) =>
      id + String(Number(place.slice(id.length, id.length + 5)) + up).padStart(5, '0') + place.slice(id.length + 5);
    const round = Math.floor(storey / storeys);
    return copied(site, own, copy, move).map((row) => ({
      ...row,
      batch: { ...row.batch, batchNo: row.batch.batchNo! + 5 * round },
    }));
  });
  return [...work, ...made.flat()];
}

/** In each further project the latest problems of every business and unit, as in the small site's plain projects. */
function inAllProjects<Row extends Work>(site: Site, work: Row[]) {
  const found = work.filter((row) => /^STUVK010010000[345]/.test(row.batch.regionId) && problemIds(row, String).length);
  const latest = new Map(found.map((row) => [`${row.batch.batchType} ${row.batch.accountabilityUnitId}`, row]));
  const further = site.get(regions).all(({ parentId, name }) => parentId === `${SITE}01001` && name.startsWith('安居'));
  return [
    ...work,
    ...further.flatMap(({ id }, copy) =>
      copied(site, [...latest.values()], copy, (place) => id + place.slice(id.length)),
    ),
  ];
}

/** The same work at other places. */
function copied<Row extends Work>(site: Site, rows: Row[], copy: number, move: (regionId: string) => string): Row[] {
  const idOf = (id: string) => id.slice(0, -4) + copy.toString(16).padStart(4, '0');
  const texts = new Map(rows.flatMap((row) => problemIds(row, idOf)));
  const rename = (text: string) => {
    if (!texts.has(text))
      texts.set(
        text,
        text.replace(/[0-9a-f]{32}/g, (id) => texts.get(id) ?? idOf(id)).replace(/^\w{5}01001\d{10,}$/, move),
      );
    return texts.get(text)!;
  };
  const nameOf = ({ regionId }: BatchRecord) => site.get(regions).find(regionId)!.name;
  return rows.map((row) => {
    const made = renamed(row, rename);
    if (row.batch.name === nameOf(row.batch)) made.batch.name = nameOf(made.batch);
    return made;
  });
}

/** The id of a problem is made of others. */
const problemIds = (work: Work, idOf: (id: string) => string) =>
  ('matter' in work ? [work.matter] : work.matters).flatMap((matter) =>
    matter.libraries
      .flatMap(({ targets }) => targets.flatMap(({ values }) => values))
      .filter(({ result }) => result !== PointResult.Pass)
      .map(({ id, targetId }): [string, string] => [
        problemId(matter.id, targetId, id),
        problemId(idOf(matter.id), targetId, idOf(id)),
      ]),
  );

/** A copy in which every text has been renamed. */
function renamed<T>(value: T, rename: (text: string) => string): T {
  if (typeof value === 'string') return rename(value) as T;
  if (!value || typeof value !== 'object') return value;
  const copy = (Array.isArray(value) ? [...value] : { ...value }) as T;
  for (const key in copy) copy[key] = renamed(copy[key], rename);
  return copy;
}

/** What an acceptance has refused is a problem, too, and those are counted apart. */
const allPassed = <Row>(rows: Row[]): Row[] =>
  JSON.parse(JSON.stringify(rows), (key, value) => (key === 'result' ? PointResult.Pass : value));
