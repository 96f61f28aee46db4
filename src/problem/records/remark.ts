/** What a step's remark tells. */
export interface Remark {
  note: string;
  /** The standard that the problem breaks. */
  standard?: string;
  /** It came as a record; its texts may hold markup. */
  isStructured: boolean;
}

/** A remark with a "{" may be a JSON record of note and standard. What cannot be read as one is the user's own text. */
export function readRemark(text?: string | null): Remark {
  if (text?.trimStart().startsWith('{')) {
    try {
      const { remark, sel } = JSON.parse(text);
      return { note: String(remark || '-'), standard: String(sel || '-'), isStructured: true };
    } catch {
      // Shown as it is.
    }
  }
  return { note: text ?? '', isStructured: false };
}
