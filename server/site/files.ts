import { readFileSync } from 'node:fs';
import { daysFromNow } from '../dates';
import { Table } from '../table';

export interface StoredFile {
  id: string;
  uniqueId: string;
  group: string;
  name: string;
  type: string;
  url: string;
  creationTime: string;
  creatorUserId: string;
  displayName: string;
  remark: string;
}

/** The stored files' records. What the site begins with are its drawings. */
export const files = () =>
  new Table<StoredFile>(
    [
      ['floor', '标准层平面图'],
      ['layout-a', 'A户型图'],
      ['layout-b', 'B户型图'],
      ['basement', '地下室平面图'],
      ['piles', '桩位平面布置图'],
      ['site', '施工总平面图'],
    ].map(([drawing, title]) => ({
      id: drawing,
      uniqueId: drawing,
      group: `drawing-${drawing}`,
      name: `${title}.png`,
      type: 'image/png',
      url: contentUrl(drawing),
      creationTime: daysFromNow(-120),
      creatorUserId: '1003',
      displayName: '周晓梅',
      remark: '',
    })),
  );

/** The files' contents by `uniqueId`. */
export const contents = () =>
  new Map<string, Buffer>(
    ['floor', 'layout-a', 'layout-b', 'basement', 'piles', 'site'].map((drawing) => [
      drawing,
      readFileSync(new URL(`drawings/${drawing}.png`, import.meta.url)),
    ]),
  );

export const contentUrl = (uniqueId: string) => `/api/v2/files/${uniqueId}/content`;
