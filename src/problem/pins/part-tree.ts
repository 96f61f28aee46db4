import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { HousePart } from '@app/core/values/house-parts';
import { holdsOwnProblems, type ProblemItem, type ProblemNode } from '../library/problem-tree';

const PUBLIC_AREA = 1;

export interface Area {
  type: HousePart['type'];
  /** A problem item is offered when one of its tags is among them. */
  words: string[];
}

/** Whether a region is a household, and how it may be finished. */
export function areaOf({ regionType, flags }: Pick<Region, 'regionType' | 'flags'>, tag?: string): Area {
  if (regionType !== RegionType.Room || flags === PUBLIC_AREA) return { type: '公区', words: ['公区'] };
  if (!tag) return { type: '户内', words: ['毛坯', '精装', '精装修'] };
  return { type: '户内', words: tag === '精装' ? [tag, '精装修'] : [tag] };
}

export interface PartTree {
  data: ProblemNode[];
  /** One for each level. */
  title: string[];
}

/** The problems that can occur in an area, without the branches that have none. A lone top category is left out. */
export function partTree(
  categories: LibraryCategory[],
  libraries: (LibraryRecord & { children?: ProblemItem[] })[],
  words: string[],
): PartTree {
  const fits = ({ tags, _self }: ProblemItem) =>
    _self || tags?.split(tags.includes(',') ? ',' : '、').some((word) => words.includes(word));
  const offered = libraries.map((library) => {
    const items = library.children ?? library.targets ?? [];
    return { ...library, children: holdsOwnProblems(library) ? items : items.filter(fits) };
  });
  const stays = (node: ProblemNode) => holdsOwnProblems(node) || node.children?.length;
  const branch = (category: LibraryCategory): ProblemNode => ({
    ...category,
    children: [
      ...(category.children ?? []).map(branch),
      ...offered.filter(({ categoryId }) => categoryId === category.id),
    ].filter(stays),
  });
  const tops = categories.map(branch);
  const title = ['大分类', '小分类', '问题项'];
  return tops.length > 1 ? { data: tops, title: ['类别', ...title] } : { data: tops[0]?.children ?? [], title };
}
