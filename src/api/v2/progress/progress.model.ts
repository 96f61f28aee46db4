/** The photos of a building's face, before the works and after them. */
export const FacePhotos = { Original: 128, Completed: 256 } as const;

/** What has been accepted of a process on the faces of a building, floor or room. */
export interface FaceProgress {
  libraryId: string;
  regionId: string;
  /** Who accepted, a bit set: 1 supervision, 2 construction. */
  roleType: number;
  /** The faces, a bit set that starts at 2 for the first. */
  opinion: number;
  /** 4 failed. */
  superResult?: string | number;
}

/** How far a building is, floor by floor. */
export interface MainProgressRecord {
  regionId: string;
  regionName: string;
  /** 1 when finished. */
  isCompleted?: number;
  /** 1 for regions that the views leave out. */
  flags?: number;
  /** "1" marks one floor of the building. */
  property?: string;
  childs?: MainProgressRecord[];
}

/** A key process that was accepted on a floor. */
export interface KeyProcess {
  /** The floor. */
  id: string;
  groupId: string;
  groupName: string;
}

/** What has been accepted of a library category in a region; a building or floor stands for all its rooms. */
export interface CategoryProgress {
  /** The region. */
  id: string;
  /** The category. */
  groupId: string;
  isCompleted: number;
  mainIsDo: number;
  superIsDo: number;
}

/** How far a library is measured in a room, or in all rooms of a floor. */
export interface MeasureProgress {
  RegionId: string;
  LibraryId: string;
  LibraryName?: string;
  /** 0 to 100. */
  passPercent: number;
  checkState?: number;
}

/** How far the homes of a floor or a room are inspected. */
export interface HouseInspectionProgress {
  regionId: string;
  status: number;
}
