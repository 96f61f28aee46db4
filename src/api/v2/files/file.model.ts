/** A photo, video, signature or document that belongs to a record through its group. */
export interface FileRecord {
  id: string;
  /** The key of the stored file. */
  uniqueId: string;
  group: string;
  name: string;
  type?: string;
  description?: string;
  /** The lines stamped into a photo. */
  remark?: string;
  /** The stamped line that tells when the photo was taken. */
  ts?: string;
  /** On the phone "file://…", afterwards an address relative to the server. */
  url?: string;
  creationTime?: string | Date;
  uid?: string | number;
  creatorUserId?: string | number;
  displayName?: string;
  latlng?: string;
  sourceType?: number;
  progress?: number;
  __upload?: boolean;
  /** Set on the phone after an upload: a digest of the record as it was then, and the server's answer. */
  sent?: { digest: string; answer: string };
  /** Set on the phone while the file is on its way: the address of the server that it goes to. */
  server?: string;
  /** Set on the phone: the form field that carries the content, where that is not named after the file. */
  formField?: string;
}
