import type { BatchRecord, LibraryExtendForm, MatterRecord, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';

/** A unit or team chosen for a batch. */
export interface SelectedUnit {
  id: string;
  name: string;
  aliasName?: string;
}

/** Who answers for what is measured. */
export interface SelectionTags {
  contractor?: SelectedUnit;
  /** The construction units to choose from. */
  contractor_source: SelectedUnit[];
  team?: SelectedUnit;
  subContractor?: SelectedUnit;
  /** Replaces the user's own role type. */
  roleType?: number;
}

/** What the user chose to measure. */
export interface BatchSelectEvent {
  /** Named by its full path once the choice is taken. */
  region: Region;
  /** From the top level down to the region. */
  regionPath: Region[];
  library: LibraryRecord;
  targets: LibraryTarget[];
  drawing?: RegionDrawing;
  /** Shown in front of the region's name. */
  remark?: string;
  tags?: SelectionTags;
}

/** The point on the drawing whose values are being entered. */
export interface SelectedMarker {
  id: string;
  latlng: [latitude: number, longitude: number];
  drawingId?: string;
  tag: {
    text?: string;
    title?: string;
    groupIndex?: number;
    /** Preset design values, joined by ",". */
    extend?: string;
    /** The target that a preset point was placed for. */
    targetId?: string;
    region?: Region;
    finishedRate?: number;
  };
}

/** The records of one choice, shared by all that enter its values: they change it in place. */
export interface BatchSelection {
  event: BatchSelectEvent;
  drawingId?: string;
  batch: BatchRecord;
  matter: MatterRecord;
  /** One for each chosen target, in their order. */
  targetValues: TargetValueRecord[];
  /** The form of the current point. */
  libExtend?: LibraryExtendForm;
  marker?: SelectedMarker;
  /** The region that was chosen, once the choose list has put one of its piles into `event.region`. */
  chosenRegion?: Region;
}

/** A choice to start with. */
export interface SelectionInit {
  regionId: string;
  libraryId: string;
  /** One target, or several joined by ",". */
  targetId?: string;
  regionType?: number;
  /** The target's own region, where `regionId` is the one above it. */
  real?: string;
}

/** A choice of late, kept on the phone to go on with. */
export interface RecentSelection extends SelectionInit {
  /** The region and the library, joined by "_". */
  id: string;
  region: Region;
  library: LibraryRecord;
  targetId: string;
  targets: LibraryTarget[];
  tags?: SelectionTags;
}
