/** The ways of a patrol, as its records are asked for. */
export const PatrolKind = { ScanCode: 1, NoCode: 2, Fixed: 4, Dynamic: 8 } as const;

/** A hazard source or device on site, found by the chip on it. */
export interface SafetyDevice {
  id: string;
  chipId?: string;
  qrCode?: string;
  name: string;
  regionId: string;
  regionName: string;
  /** The kind of hazard source. */
  libraryId: string;
  libraryName: string;
  categoryId?: string;
  categoryName?: string;
  partnerID?: string;
  partnerName?: string;
  /** 2 on a device that the phone recorded. */
  state?: number;
  checkStatus?: number;
  liabilityId?: string;
  liabilityName?: string;
  relevantId?: string;
  relevantName?: string;
  timeLimit?: string | number;
  batchId?: string;
}

export interface SafetyDeviceHistory {
  id: string;
  qrCode: string;
}

export interface PatrolRecord {
  id: string;
  regionName: string;
  creatorUserName: string;
  creationTime: string;
  /** 0 when no problem was found. */
  situation?: string | number;
  /** The level: "A", "B" or "C". */
  extend?: string;
  rectifysituation?: string;
  closeStatus?: string;
  groupId: string;
  /** The problems that were found. */
  details?: PatrolProblem[];
}

export interface PatrolProblem {
  /** Of its result. */
  id: string;
  targetName?: string;
  accountabilityUnitName?: string;
  liabilityName?: string;
}

/** A team of picket checks or patrols. */
export interface PicketTeam {
  id: string;
  teamName: string;
  picketCheckTeamMemberList: { accountNumber: string; name: string }[];
}

/** Where somebody was during an inspection. */
export interface InspectionLocation {
  id: string;
  /** The batch. */
  pId: string;
  projectId: string;
  projectName: string;
  teamId?: string;
  /** Longitude and latitude joined by ",". */
  lngAndLat: string;
  /** 1 a photo, 2 the start of the inspection, 4 its end. */
  locationType: string | number;
  /** The photo or the matter. */
  locationId: string;
  appCreationTime: string;
}

/** The talk before a shift. */
export interface MorningMeetingRecord {
  id: string;
  /** The theme. */
  name: string;
  regionId: string;
  regionName: string;
  enterpriseId: string;
  /** Where it was held. */
  partakeUnit: string;
  partakeTeam: string;
  partakeMonitor: string;
  partakeNumber: string | number | null;
  specialWorkNumber: string;
  speaker: string;
  speakerTeam: string;
  speakerJob: string;
  unitName: string;
  meetingContent: string;
  pushRange: string;
  morningMeetingDate: string;
  morningMeetingTime: string;
  /** Set by the server. */
  creationTime?: string;
  /** Latitude and longitude joined by ",". */
  coordinate?: string;
}

/** How many problems the patrols found: by who found them, and by what was wrong, the most frequent first. */
export type PatrolProblemCounts = Record<'members' | 'problems', { name: string; number: number }[]>;
