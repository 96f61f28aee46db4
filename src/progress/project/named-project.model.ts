/** A project as maps, lists and searches hand it on: each knows other names. */
export interface NamedProject {
  id: string;
  name?: string;
  aliasName?: string;
  /** Of a marker, whose `name` may be cut short. */
  fullName?: string;
  /** Its company. */
  cid?: string;
}

export const nameOf = ({ aliasName, fullName, name }: NamedProject) => aliasName || fullName || name || '';
