export interface TokenAnswer {
  access_token: string;
}

/** The signed-in user with his place in each of his enterprises. */
export interface UserProfile {
  id: string | number;
  userName: string;
  name?: string;
  displayName?: string;
  mobile: string;
  projects?: { id: string }[];
  /** 1 male, 2 female. */
  gender?: number;
  enterprises?: Membership[];
}

export interface Membership {
  id: string;
  name: string;
  aliasName?: string;
  /** The user's member id in this enterprise. */
  mid?: string;
  type: number;
  /** The site that becomes the current one with this membership. */
  partyId: string;
  role?: number;
  mName?: string;
  teamId?: string;
  uid?: string;
  regions?: { id: string }[];
}

export interface Parameter {
  parameterName: string;
  parameterValue: string;
  remark?: string;
}

/** `code` is 0 when the request failed. */
export interface VerificationAnswer {
  code: number;
  message: string;
}

/** A region that a partner's administrator looks after, by its ids in the outside system. */
export interface PartnerRegion {
  regionSourceId: string;
  regionParentSourceId?: string;
}
