/** A picture or a video in the full-screen viewer. */
export interface ViewerEntry {
  url: string;
  /** Shown until the picture has loaded, and before a video plays. */
  thumb?: string | null;
  /** The caption. */
  alt?: string;
  /** Needed only for a video whose address does not tell. */
  isVideo?: boolean;
}
