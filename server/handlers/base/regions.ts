/*
 * Serves the tree of projects, stages, buildings, floors and rooms, along with the units, members,
 * teams and drawings that belong to it. Most handlers look up a region, flatten or filter what
 * lies below it and join the result with units or people. An id at any depth can stand for its
 * stage or site through `stageOf` and `siteOf`, which is how divisions and teams are found for a
 * single room. Answers are mostly reshaped copies; the project patch is the one that changes a
 * stored region.
 */
import { projectOf, siteOf, stageOf } from '../../../src/api/region-ids';
import type { RegionDivision } from '../../../src/api/v2/organisation/partner.model';
import { PartnerType } from '../../../src/api/v2/organisation/partner.model';
import { RegionType, type Region as RegionRecord } from '../../../src/api/v2/organisation/region.model';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { drawingOf, drawingTypes, layoutDrawingsOf, layoutOf } from '../../site/base/drawings';
import { libraries } from '../../site/base/libraries';
import { teamsOf, units, unitsOf } from '../../site/base/organisation';
import { memberOf, people } from '../../site/base/people';
import { projectsOf, regions, type Region } from '../../site/base/regions';
import { supervisedProject } from '../../site/station/station-notices';
import { builtFloors } from '../progress/building-progress';

/**
 * Refuses an unknown id with 404, so the callers need no check of their own. The region comes with
 * its children.
 */
function region(site: Site, id: string): Region {
  const found = site.get(regions).find(id);
  if (!found) throw new Refusal(404, '部位不存在');
  return found;
}

const withAllBelow = (top: RegionRecord): Region[] => [top as Region, ...top.children.flatMap(withAllBelow)];

/** The extension only when it is asked for. */
const extended = <Row extends Pick<RegionRecord, 'extend'>>(one: Row, fields: string): Row => ({
  ...one,
  extend: fields.includes('extends') ? one.extend : undefined,
});

/** The regions that pass, each with those below it that pass. */
function select(all: RegionRecord[], passes: (region: Region) => boolean, fields: string): Region[] {
  // A region that fails does not hide what lies below it: its passing descendants move up into its
  // place. When only floors are asked for, the floors of all buildings arrive as one flat list.
  // The copies get a `children` of their own, which leaves the stored tree whole.
  return all.flatMap((one) => {
    const children = select(one.children, passes, fields);
    return passes(one as Region) ? [{ ...extended(one as Region, fields), children }] : children;
  });
}

/** Whoever searches for a project wants its stages too, and above a room what it lies in. */
const isNamed = (key: string, one: Region) =>
  one.fullName.includes(key) || withAllBelow(one).some(({ name }) => name.includes(key));

/**
 * A person's `unit` is the end of a unit's id, without the site's part before it. People without a
 * unit belong to none here.
 */
const membersOf = (site: Site, unitId: string) =>
  site
    .get(people)
    .all(({ unit }) => unit && unitId.endsWith(unit))
    .map((person) => memberOf(siteOf(unitId), person));

/** The units of a region; "members" and "teams" only when asked for. */
const partnersOf = (site: Site, regionId: string, types: number, fields = '') =>
  site
    .get(units)
    .all(({ id, type }) => id.startsWith(siteOf(regionId)) && type & types)
    .map((unit) => ({
      ...unit,
      regionId: stageOf(regionId),
      ...(fields.includes('members') && { members: membersOf(site, unit.id) }),
      ...(fields.includes('teams') && { teams: teamsOf(unit.id) }),
    }));

/**
 * The order counts: `divisionsOf` takes the first unit as the general contractor and the second as
 * the subcontractor.
 */
const constructionUnits = (regionId: string) =>
  unitsOf(siteOf(regionId)).filter(({ type }) => type === PartnerType.Construction);

/** The general contractor answers for everything, the subcontractor for the buildings only. */
const divisionsOf = (site: Site, regionId: string): (RegionDivision & { id: string })[] => {
  const stage = region(site, stageOf(regionId));
  // A stage with buildings needs both units, since their ids are read unchecked.
  const [contractor, subcontractor] = constructionUnits(regionId);
  const buildings = stage.children.filter(({ regionType }) => regionType === RegionType.Building);
  // A building appears twice, and the endings -1 and -2 keep the ids apart. A stage of four parts,
  // three of them buildings, gives 4 + 3 = 7 rows.
  return [
    ...stage.children.map(({ id }) => ({ id: `${id}-1`, divideId: contractor.id, regionId: id })),
    ...buildings.map(({ id }) => ({ id: `${id}-2`, divideId: subcontractor.id, regionId: id })),
  ];
};

/**
 * Types and states arrive as bit masks in most of these handlers, and a missing one becomes -1,
 * which lets everything with at least one bit pass. `fields` is searched as plain text for the
 * names of the extra parts.
 */
export default answers({
  'regions.query': ({ enterpriseId, parentId = '', regionType, key = '', status, fields = '' }, { site }) => {
    // `parentId` may name a region or an enterprise. When no region has this id, the search starts
    // from the projects of that enterprise.
    const parent = site.get(regions).find(parentId);
    const types = Number(regionType ?? -1);
    const states = Number(status || -1);
    const found = select(
      parent?.children ?? projectsOf(site.get(regions), parentId || enterpriseId),
      (one) => !!(one.regionType & types) && !!(one.status & states) && isNamed(key, one),
      fields,
    );
    // Progress is worked out only for requests of buildings, with or without floors, and only for
    // buildings at the top of the result. It is written to the copies from `select`, not to the
    // stored regions.
    if ([RegionType.Building, RegionType.Building | RegionType.Floor].includes(types))
      for (const one of found) if (one.regionType === RegionType.Building) one.progres = builtFloors(site, one.id);
    if (!fields.includes('members')) return found;
    const everywhere = unitsOf(siteOf(enterpriseId));
    // People without a unit count as members everywhere; the others need a unit that works on this
    // site.
    const members = site
      .get(people)
      .all(({ unit }) => !unit || everywhere.some(({ id }) => id.endsWith(unit)))
      .map((person) => memberOf(siteOf(enterpriseId), person));
    // Every region at the top of the result gets the same list of members.
    return found.map((one) => ({ ...one, members }));
  },

  'regions.get': ({ id }, { site }) => region(site, id),

  'regions.projects': ({ enterpriseId, key = '', fields = '', status }, { site }) =>
    projectsOf(site.get(regions), enterpriseId)
      .filter((project) => project.status & Number(status || -1) && project.name.includes(key))
      .map(({ children, ...project }) => extended(project, fields)),

  'regions.projectsGet': ({ id }, { site }) => {
    // Supervised projects are answered first and never reach the lookup in the regions table.
    const supervised = supervisedProject(id);
    if (supervised) return supervised as unknown as Region;
    // Leaves the children out of the answer, as the list of projects does; the stored region keeps
    // them.
    const { children, ...project } = region(site, id);
    return project;
  },

  'regions.projectsPatch': ({ id, body }, { site }) => {
    const project = region(site, id);
    // The last source wins, so the stored children stay even if the body brings its own. Fields
    // that the body lacks keep their values.
    Object.assign(project, body, { children: project.children });
    return true;
  },

  'regions.projectCompanyQuery': ({ enterpriseId }, { site }) =>
    site
      .get(units)
      .all(({ id }) => id.startsWith(siteOf(enterpriseId)))
      .map(({ id, name }) => ({ id, orgName: name })),

  'regions.partners': ({ regionId, key = '', type, fields }, { site }) =>
    partnersOf(site, regionId, Number(type || -1), fields).filter(({ name }) => name.includes(key)),

  'regions.members': ({ partnerId }, { site }) => membersOf(site, partnerId),

  'regions.partnerDividesMembers': ({ regionId, partnerId }, { site }) =>
    membersOf(site, partnerId).map((member) => ({ ...member, divides: [{ regionId: stageOf(regionId) }] })),

  'regions.constructionGet': ({ regionId }, { site }) =>
    constructionUnits(regionId).flatMap((unit) =>
      teamsOf(unit.id).map((team) => ({
        ...team,
        unitId: unit.id,
        unitName: unit.name,
        divisions: site
          .get(libraries)
          .all()
          .map(({ id }) => ({ regionId: stageOf(regionId), libraryId: id })),
      })),
    ),

  'regions.unitDivisionGet': ({ regionId }, { site }) =>
    constructionUnits(regionId).map((unit) => {
      // The first construction unit gets all parts of the stage, the second its buildings, and a
      // further one would get empty lists.
      const division = divisionsOf(site, regionId).filter(({ divideId }) => divideId === unit.id);
      return { ...unit, regions: division.map((one) => one.regionId), division };
    }),

  'regions.partnerDivides': ({ regionId, partnerId }, { site }) =>
    divisionsOf(site, regionId).filter(({ divideId }) => partnerId === 'all' || divideId === partnerId),

  'regions.queryRegionProfessionsDivide': ({ regionId }) =>
    constructionUnits(regionId).flatMap((unit) => {
      const common = {
        type: PartnerType.Construction,
        bId: unit.id,
        professionId: 'civil',
        regionId: stageOf(regionId),
      };
      // One row stands for the unit itself, with `divideType` 1, and one for each of its teams,
      // with 2. `bId` names the unit in both, so a team can be traced back to it.
      return [
        { ...common, id: unit.id, divideType: 1, divideId: unit.id, divideName: unit.name },
        ...teamsOf(unit.id).map(({ id, name }) => ({ ...common, id, divideType: 2, divideId: id, divideName: name })),
      ];
    }),

  'regions.queryRegionLibrary': ({ batchType }, { site }) =>
    site
      .get(libraries)
      .all(({ type }) => type === Number(batchType))
      .map(({ id, name }) => ({ id, libraryId: id, name, remark: '' })),

  /** The first stage of a project is let in two sections, the others as a whole. */
  'regions.sections': ({ regionId }, { site }) => {
    const stage = region(site, stageOf(regionId));
    // Later stages and those with fewer than three parts have no sections, which the empty list
    // says.
    if (stage.orderNo > 1 || stage.children.length < 3) return [];
    // The parts go to the two sections in turn: of five, the first, third and fifth to one, the
    // second and fourth to the other.
    return ['一标段', '二标段'].map((name, index) => ({
      id: `${stage.id}-${index + 1}`,
      name,
      regions: stage.children.filter((_, order) => order % 2 === index).map(({ id }) => ({ regionId: id })),
    }));
  },

  'regions.darwings': ({ regionId, regionType }, { site }) =>
    withAllBelow(region(site, regionId))
      .filter((one) => one.regionType & Number(regionType || -1))
      .flatMap(drawingOf),

  'regions.layoutDrawings': ({ regionId = '' }, { site }) =>
    withAllBelow(region(site, projectOf(regionId)))
      .filter(({ id, regionType }) => regionType === RegionType.Stage && id.startsWith(stageOf(regionId)))
      .flatMap(layoutDrawingsOf),

  'regions.regionAndLayoutQuery': ({ regionId }, { site }) =>
    withAllBelow(region(site, regionId))
      .filter(({ regionType }) => regionType === RegionType.Room)
      .map(layoutOf),

  'settings.drwingtypes': () => drawingTypes,
});
