/** How many people of each party used the app for a region. */
export interface RegionUsage {
  projectId: string;
  projectName: string;
  regionId: string;
  regionName: string;
  mainNum: number;
  superNum: number;
  partyNum: number;
}

export interface PersonUsage {
  id: string;
  creatorUserId: string;
  userName: string;
  phone: string;
  num: number;
}

export interface UsageRecord {
  batchType: number;
  regionName: string;
  creatorUserName: string;
  creationTime: string;
}
