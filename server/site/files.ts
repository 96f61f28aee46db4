import { readFileSync } from 'node:fs';
import type { FileRecord } from '../../src/api/v2/file.model';
import { daysFromNow } from '../dates';
import { Table } from '../table';

/** What the site begins with: the drawings beside this file. */
const drawings: Record<string, string> = {
  floor: '标准层平面图',
  'layout-a': 'A户型图',
  'layout-b': 'B户型图',
  basement: '地下室平面图',
  piles: '桩位平面布置图',
  site: '施工总平面图',
};

export const files = () =>
  new Table<FileRecord & { type: string }>([
    ...Object.keys(drawings).map((id) => record(id, id, `drawing-${id}`)),
    record('link-site', 'site', 'webpage-initialization-site'),
  ]);

const record = (id: string, drawing: string, group: string) => ({
  id,
  uniqueId: drawing,
  group,
  name: `${drawings[drawing]}.png`,
  type: 'image/png',
  url: contentUrl(drawing),
  creationTime: daysFromNow(-120),
  creatorUserId: '1003',
  displayName: '周晓梅',
});

/** The files' contents by `uniqueId`. */
export const contents = () =>
  new Map<string, Buffer>(
    Object.keys(drawings).map((id) => [id, readFileSync(new URL(`drawings/${id}.png`, import.meta.url))]),
  );

export const contentUrl = (uniqueId: string) => `/api/v2/files/${uniqueId}/content`;
