/** A project whose cameras can be watched live. */
export interface VideoProject {
  projectName: string;
  engSourceID: string;
}

export interface OnlineCamera {
  name: string;
  /** "ONLINE" when it can be played. */
  status?: string;
  camersId: string;
  provider: number | string;
}
