import type { Type } from '@angular/core';
import type { Observable } from 'rxjs';

/** A page as the gallery opens it. */
export interface GalleryEntry<Page = any> {
  /** Its place in the gallery's address: "list" in problem.gallery.ts opens at /?gallery=problem/list. */
  name: string;
  page: () => Promise<{ default: Type<Page> }>;
  /** The page's parameters, or how to fetch them from the sample site; the function may inject services. */
  params?: Partial<Page> | (() => Observable<Partial<Page>>);
  /** A sample user, the builder's project manager when left out. */
  user?: string;
}

/** Checks the parameters against the page. */
export const entry = <Page>(entry: GalleryEntry<Page>): GalleryEntry<Page> => entry;
