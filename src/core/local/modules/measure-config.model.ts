/** The switches of a business, read by its module and by the pages on which its records are entered. */
export interface MeasureConfig {
  /** Photo options of the point records. */
  cameraFlags: number;
  /** The drawing offers to mark positions, to take photos at them. */
  mark: boolean;
  camera?: boolean;
  loadChildRegion: boolean;
  /** The types of regions that count as public areas. */
  publicRegionType: number;
  /** New batches and checks are saved at once. */
  saveBatchsAndMatter: boolean;
  /** The pickers go back to the categories when the region changes. */
  changeCategries: boolean;
  /** The step at which the pickers open, with the recent selections. */
  deferIndex: number | null;
  /** The package brings the people of the units that work on it. */
  constructionUser?: boolean;
  /** The business has categories of its own. */
  customCategories?: boolean;
  /** What targets and regions are tagged with that have been accepted: "已测". */
  checkedTarget?: string;
  checkedRegion?: string;
  /** The region comes first, then the category in two steps. */
  select1?: unknown;
  /** The region comes first, and the business says which targets go together. */
  selectGroups?: boolean;
  'select2:ignore:section'?: boolean;
  /** The pickers report a change of region with the categories that are visible then. */
  regionChanged?: boolean;
  /** A category may be half chosen. */
  halfmore?: boolean;
  /** What the work area shows: the check panel, the drawing, the forms. */
  checks?: boolean;
  map?: boolean;
  forms?: boolean;
  isKeyboard?: boolean;
  defaultResult?: unknown;
  /** Areas are drawn with their rates, unless false. */
  reate?: boolean;
  /** Each role accepts a batch once. */
  ignoreReview?: boolean;
  /** A unit without a team can answer for a batch. */
  ignoreteam?: boolean;
  epc?: boolean;
  /** Points have places on the drawing. */
  position?: boolean;
  isSpiltBatch?: boolean;
  formula1TakePhoto?: boolean;
  showNoteInTogger?: boolean;
  showCameraInTogger?: boolean;
}
