import { RegionType, type Region, type Section } from '@app/api/v2/organisation/region.model';
import type { SelectionPath } from '@app/core/local/select/selection-path';

/** The types of the nodes that exist only in a panel's tree. In a test of bits a group counts as 0. */
const SECTION_NODE = 131072;
export const GROUP_NODE = 2 ** 32;

/** A region, or the copy of one that stands for its foundation: `oid` is then the region's id. */
export type RegionNode = Region & { oid?: string };

export interface RegionGroup {
  id: string;
  name: string;
  /** The types of its members. The group of type 0 holds a copy of each region that is in no group. */
  types: number;
}

const { Basement, Landscaping, Pile, Outdoor, Road, Anchor, FoundationPit, Municipal } = RegionType;

const foundations: RegionGroup = { id: 'dj', name: '基础（含垫层)', types: 0 };

const commonGroups = (identity: string): RegionGroup[] => [
  { id: 'dxs', name: '地下室', types: Basement },
  { id: 'yj', name: '园建', types: Landscaping },
  { id: 'zj', name: '桩基', types: Pile },
  { id: 'sw', name: identity.includes('wemba') ? '其他' : '室外', types: Outdoor },
  { id: 'dl', name: '道路', types: Road },
];

/** The regions as the measuring panels offer them. */
export function measuringRegions(regions: Region[], identity: string): RegionNode[] {
  return grouped(regions, [
    ...commonGroups(identity),
    { id: 'jk', name: '基坑', types: Anchor },
    ...(identity.includes('wemba') ? [] : [foundations]),
  ]);
}

/** The regions as the procedure acceptance offers them. */
export function acceptanceRegions(regions: Region[], identity: string): RegionNode[] {
  const hasAnchors = identity.includes('vopt');
  const hasPits = hasAnchors || identity.includes('plumo');
  return grouped(
    regions.filter(({ regionType }) => hasPits || regionType !== FoundationPit),
    [
      ...commonGroups(identity),
      { id: 'jk', name: '基坑', types: hasAnchors ? FoundationPit : Anchor | FoundationPit },
      ...(identity === 'telva' ? [foundations] : []),
      { id: 'mg', name: '锚杆', types: Anchor },
      { id: 'sz', name: '市政', types: Municipal },
    ],
  );
}

/** A region goes to the first group of its type. The groups that have members follow the regions that are left. */
function grouped(regions: Region[], groups: RegionGroup[]): RegionNode[] {
  const groupOf = ({ regionType }: Region) => groups.find(({ types }) => types & regionType);
  const others = regions.filter((region) => !groupOf(region));
  const nodes = groups.map((group) => ({
    id: group.id,
    name: group.name,
    regionType: GROUP_NODE,
    children: group.types ? regions.filter((region) => groupOf(region) === group) : others.map(foundationOf),
  }));
  return [...others, ...nodes.filter(({ children }) => children.length)];
}

function foundationOf({ id, name, regionType }: Region): RegionNode {
  return { id: `c-${id}`, oid: id, name, regionType, children: [] };
}

/** A node for each section, with its regions and with its share of each group. */
export function underSections(nodes: RegionNode[], sections: Section[]): RegionNode[] {
  if (!sections.length) return nodes;
  return sections.map(({ id, name, sectionName, regions }) => {
    const isListed = (node: RegionNode) => regions?.some(({ regionId }) => regionId === (node.oid ?? node.id));
    const children = nodes.flatMap((node) => {
      if (node.regionType !== GROUP_NODE) return isListed(node) ? node : [];
      const members = node.children.filter(isListed);
      return members.length ? { ...node, children: members } : [];
    });
    return { id, name: name || sectionName || '', regionType: SECTION_NODE, children };
  });
}

/** The way down to a region, as far as the tree has it. It ends at the latest at a region of `lastType`. */
export function pathToRegion(nodes: RegionNode[], regionId: string, lastType?: number): SelectionPath<RegionNode> {
  const leadsThere = (node: RegionNode): boolean =>
    [SECTION_NODE, GROUP_NODE].includes(node.regionType)
      ? node.children.some(leadsThere)
      : regionId.startsWith(node.id);
  const next = nodes.find(leadsThere);
  if (!next) return [];
  return [[next], ...(next.regionType === lastType ? [] : pathToRegion(next.children ?? [], regionId, lastType))];
}
