/** The two kinds of documents that a unit has to answer. */
export const DocumentType = { Rectification: 1, StopWork: 2 } as const;

export const DocumentStatus = {
  ToRectify: 1,
  ToVerify: 2,
  Returned: 4,
  /** The same code where documents are asked for by their type: passed, but the signed paper is missing. */
  AwaitsSignedReply: 4,
  Closed: 8,
  ToSupply: 16,
  ToSignFor: 32,
  SuppliesToVerify: 64,
} as const;

export const DocumentProblemStatus = { ToRectify: 1, ToVerify: 2, Returned: 4, Closed: 8 } as const;

/** How the papers of a rectification reach the station. */
export const CorrectiveWay = { Online: 1, Offline: 2 } as const;

export const LogType = { Document: '1', Problem: '2' } as const;

/** A notice or order of a supervision station, as its document server keeps it. */
export interface EnforcementDocument {
  id: string;
  code: string;
  /** `DocumentType`, or 4 for a notice of penalty points. */
  type: number;
  /** `DocumentStatus` */
  status: number;
  /** The daily-supervision plan that it came from. */
  planId: string;
  /** The station that issued it. */
  enterpriseId: string;
  /** In the station's numbering. */
  engineeringId: string;
  engineeringName: string;
  /** The engineering's source id, without "GC". */
  sourceId: string;
  unitId: string;
  unitName: string;
  unitType: number;
  unitTypeName: string;
  enforcementUsers: string;
  issueTime: string;
  /** Days. */
  timeLimit: number;
  /** Negative when it is overdue. */
  remainDay?: number;
  describeInfo?: string;
  signatureName?: string;
  signatureTime?: string;
  signUserPhone?: string;
  creationTime: string;
  lastModificationTime?: string;
  /** Where its subject is a person. */
  objectName?: string;
  socialCreditCode?: string;
  iDcard?: string;
  certificateName?: string;
  certificateCode?: string;
}

export interface DocumentProblem {
  id: string;
  /** The document's id. */
  planDocumentId: string;
  /** The plan's content that it came from; the group of its photos ends in it. */
  sourceId: string;
  /** `DocumentProblemStatus` */
  status: number;
  rangeId?: string;
  rangeName?: string;
  contentName?: string;
  /** The `Capture` by which it was found. */
  electronId?: string;
  electronType?: number;
  position: string;
  situation: string;
  /** Set on the phone: the address of its picture. */
  url?: string;
}

/** What electronic enforcement has taken, such as a picture of a monitoring camera. */
export interface Capture {
  id: string;
  fileId?: string;
}

/** A step in the history of a document or of one of its problems. The server lists the newest first. */
export interface DocumentProblemLog {
  documentId: string;
  /** The problem's id. */
  contentId?: string;
  /** `LogType` */
  type: string;
  /** The state to which the step leads. */
  status: number;
  nodeName: string;
  describeInfo?: string;
  /** `CorrectiveWay` */
  correctiveWay?: number;
  groupId?: string;
  /** Of a stop-work order: the group of the application to resume. */
  rectifyImageGroupId?: string;
  creatorUserId?: string | number;
  creatorUserName?: string;
  creatorUserMobileNo?: string;
  creationTime?: string;
}

/** An engineering that has documents on a document server. */
export interface SignProject {
  id: string;
  /** "GC" and the source id of its region. */
  sourceId: string;
  name: string;
  /** Set on the phone: the server that listed it. */
  webIndex: number;
}
