import type { Site } from '../../site';
import { sites } from './organisation';
import { regions } from './regions';

/** Starting records that every site has, each in its own projects. */
export const onEachSite =
  <Row>(make: (site: Site, code: string) => Row[]) =>
  (site: Site): Row[] =>
    sites.flatMap(({ code }) => make(site, code));

export const regionsOn = (site: Site, code: string, type: number) =>
  site.get(regions).all(({ id, regionType }) => regionType === type && id.startsWith(code));

/** Keeps the sites' records apart. Those of the first have the plain ids, by which the gallery opens them. */
export const idOn = (code: string, id: string) => (code === sites[0].code ? id : `${code}-${id}`);
