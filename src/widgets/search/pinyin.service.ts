import { Injectable } from '@angular/core';
import { SEVERAL_INITIALS, USUAL_INITIALS } from './pinyin-initials';

const FIRST = 0x4e00;
const LAST = 0x9fa5;

/** Finds Chinese names by the first letters of their pinyin: "zs" finds 张三. */
@Injectable({ providedIn: 'root' })
export class PinyinService {
  /** One letter for each character, from the first on. */
  readonly fPy = USUAL_INITIALS;
  /** The letters of the characters with several readings, by their code. */
  readonly md: Record<number, string> = Object.fromEntries(
    [...SEVERAL_INITIALS.matchAll(/(.)([A-Z]+)/g)].map(([, character, letters]) => [character.charCodeAt(0), letters]),
  );

  /** The test of every search in a list: the text contains the query or has its initials. */
  matches(text: unknown, query: string): boolean {
    if (!text) return false;
    const words = String(text);
    return words.includes(query) || this.isIn(words, query);
  }

  /** Tries only the first place that fits the first letter. */
  isIn(text: string, query?: string): boolean {
    if (!query) return true;
    const letters = query.toUpperCase();
    const start = this.findIndex(letters[0], text);
    if (start < 0 || start + letters.length > text.length) return false;
    for (let index = 1; index < letters.length; index++)
      if (!this.makeCh(text[start + index]).includes(letters[index])) return false;
    return true;
  }

  findIndex(letter: string, text?: string): number {
    for (let index = 0; index < (text?.length ?? 0); index++)
      if (this.makeCh(text![index]).includes(letter)) return index;
    return -1;
  }

  /** The initials that the first character may have; what is not Chinese stands for itself. */
  makeCh(text: string): string {
    const code = text.charCodeAt(0);
    return code >= FIRST && code <= LAST ? (this.md[code] ?? this.fPy[code - FIRST]) : text;
  }
}
