import { RegionType } from '@app/api/v2/organisation/region.model';

/** Where the two generations of the drawing editor differ. */
export interface EditorVersion {
  /**
   * The current editor has its tools in a bar, "测量完成", the drawing's names, the marking mode, and shows a stored
   * area as a point on a mask. The first has its tools on the drawing, and none of the rest.
   */
  isFirst: boolean;
  /** The types of regions in which an area without a rate shows its name. */
  namesAreasIn: number;
}

const { Basement, Landscaping, Pile, Outdoor, Municipal } = RegionType;

export const FIRST_EDITOR: EditorVersion = { isFirst: true, namesAreasIn: Basement | Landscaping | Pile | Outdoor };
export const CURRENT_EDITOR: EditorVersion = { isFirst: false, namesAreasIn: FIRST_EDITOR.namesAreasIn | Municipal };
