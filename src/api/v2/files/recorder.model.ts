/* The records of the platform for video recorders, which the people of an engineering carry. */

export interface RecorderProjectQuery {
  pageSize: number;
  /** Counted from 1. */
  currPage: number;
  projectName?: string;
  /** Source ids of the projects or regions to choose from. */
  projectIdList?: string[];
}

export interface RecorderProject {
  projectId: string;
  projectName: string;
}

export interface RecorderEngineering {
  gcid: string;
  /** The name. */
  gcmc: string;
}

/** A person with his recorder. */
export interface Recorder {
  name: string;
  camerasId: string;
  /** The same id under another spelling; some answers have only one of them. */
  camersId?: string;
  provider: number | string;
  recorderCode?: string;
}

export interface RecorderDay {
  date: string;
  /** 1 marks an exception. */
  exceptionFlag: number | string;
}

export interface Recording {
  takeTime?: string | number;
  /** In seconds. */
  duration?: number;
  playUrlBase64?: string;
  camerasId: string;
  recorderCode?: string;
}

/** In degrees: x the longitude, y the latitude. */
export interface TrackPoint {
  x: number;
  y: number;
}
