/*
 * Assembles the file records that the site begins with and the contents behind them. Other tables
 * supply the names of their photo and document groups, and record turns each into an entry whose
 * uniqueId points to a content. Many records can share one content, as group after group uses the
 * same sample photo. contents loads the bytes under those uniqueIds, so one used in a record needs
 * its entry there.
 */
import { readFileSync } from 'node:fs';
import { LibraryType, PRESET_POINTS } from '../../src/api/v2/checks/library.model';
import type { FileRecord } from '../../src/api/v2/files/file.model';
import { UrlEncryption } from '../../src/core/connection/url-encryption';
import { daysFromNow } from '../dates';
import type { Site } from '../site';
import { Table } from '../table';
import { documentLibrary } from './base/document-library';
import { categories, libraries } from './base/libraries';
import { messageFiles } from './base/messages';
import { sites } from './base/organisation';
import { dangerousFiles } from './dangerous/dangerous-files';
import { confirmationFileGroups } from './dangerous/eng-equipment';
import { dailyPhotoGroups } from './progress/daily-plans';
import { progressPhotoGroups, scenePhotos } from './progress/image-progress';
import { acceptedFloors } from './quality/accepted-floors';
import { materialPhotoGroups } from './quality/material-batches';
import { pilePhotoGroups } from './quality/piles';
import { firstProblems } from './quality/problems';
import { witnessGroups } from './quality/witness-tests';
import { specialInspections } from './reports/special-inspections';
import { checkTaskPhotoGroups } from './safety/check-tasks';
import { evaluationPhotoGroups } from './safety/evaluations';
import { firstPatrols } from './safety/hazards';
import { firstInspections } from './safety/inspections';
import { itemChecks } from './safety/item-checks';
import { meetingGroups } from './safety/morning-meetings';
import { firstAcceptances } from './safety/safety-acceptances';
import { SCORING_PHOTOS } from './safety/scoring';
import { stationFileGroups } from './station/station-documents';

/** What the site begins with: the drawings and documents beside this file. */
const drawings: Record<string, string> = {
  floor: '标准层平面图',
  'layout-a': 'A户型图',
  'layout-b': 'B户型图',
  basement: '地下室平面图',
  piles: '桩位平面布置图',
  site: '施工总平面图',
};
/**
 * Each key serves as uniqueId, as the file's name in the documents folder and, by its ending, as
 * the source of the media type. The drawings' keys have no ending, because contents adds .png when
 * it reads them. A key without its file makes contents throw.
 */
const documents: Record<string, string> = {
  'rectification-notice.pdf': '整改通知书',
  'safety-manual.pdf': '施工现场安全手册',
  'site.mp4': '施工现场',
  'test-report.pdf': '检测报告',
};

/**
 * Where a group holds a single file, the group's name is also the record's id. Morning meetings
 * have a photo and a video in one group, so there the uniqueId is appended to keep the ids apart.
 * Scene photos and dangerous files spread their own fields over the record, which must therefore
 * come first. Document categories are matched with documentLibrary by position, so both must keep
 * the same order and the library needs an entry for each such category.
 */
export const files = (site: Site) =>
  new Table<FileRecord & { type: string }>([
    ...Object.keys(drawings).map((id) => record(id, id, `drawing-${id}`)),
    ...site
      .get(libraries)
      .all()
      .flatMap(({ targets }) => targets.filter(({ options }) => options === PRESET_POINTS))
      .map(({ id }) => record(`attach-${id}`, 'layout-a', `targets-1-attach-${id}`)),
    ...[...site.get(firstProblems), ...site.get(acceptedFloors), ...site.get(firstInspections)].flatMap(({ groups }) =>
      groups.map((group) => record(group, 'problem-photo', group)),
    ),
    ...site.get(stationFileGroups).photos.map((group) => record(group, 'problem-photo', group)),
    ...site.get(stationFileGroups).replies.map((group) => record(group, 'rectification-notice.pdf', group)),
    ...site.get(firstAcceptances).map(({ group }) => record(group, 'problem-photo', group)),
    ...meetingGroups(site).flatMap((group) =>
      ['problem-photo', 'site.mp4'].map((id) => record(`${group}-${id}`, id, group)),
    ),
    ...checkTaskPhotoGroups(site).map((group) => record(group, 'problem-photo', group)),
    ...site.get(firstPatrols).flatMap(({ groups }) => groups.map((group) => record(group, 'problem-photo', group))),
    ...dailyPhotoGroups(site).map((group) => record(group, 'problem-photo', group)),
    ...materialPhotoGroups(site).map((group) => record(group, 'problem-photo', group)),
    ...scenePhotos(site).map((photo) => ({ ...record(photo.group, 'problem-photo', photo.group), ...photo })),
    ...progressPhotoGroups(site).map((group) => record(group, 'problem-photo', group)),
    ...pilePhotoGroups(site).map((group) => record(group, 'problem-photo', group)),
    ...site.get(itemChecks).flatMap(({ groups }) => groups.map((group) => record(group, 'problem-photo', group))),
    ...site
      .get(specialInspections)
      .flatMap(({ groups }) => groups.map((group) => record(group, 'problem-photo', group))),
    ...confirmationFileGroups.map((group) => record(group, 'rectification-notice.pdf', group)),
    ...Object.entries(messageFiles).map(([group, document]) => record(group, document, group)),
    ...[witnessGroups.submission, witnessGroups.certificate].map((group) => record(group, 'problem-photo', group)),
    record(witnessGroups.report, 'test-report.pdf', witnessGroups.report),
    ...dangerousFiles(site).map(([id, uniqueId, name]) => ({ ...record(id, uniqueId, id), ...(name && { name }) })),
    ...[SCORING_PHOTOS, ...evaluationPhotoGroups(site)].map((group) => record(group, 'problem-photo', group)),
    ...['problem-photo', 'site', 'site.mp4'].map((id) => record(`overview-${id}`, id, 'STUVK0100100001-overview')),
    record('link-site', 'site', 'webpage-initialization-site'),
    ...Object.keys(documents).map((id) => record(id, id, 'sample-documents')),
    ...site
      .get(categories)
      .all(({ type }) => type === LibraryType.Document)
      .flatMap(({ id }, index) =>
        Object.entries(documentLibrary[index].documents).map(([name, uniqueId]) => ({
          ...record(`${id}-${uniqueId}`, uniqueId, `doc-${sites[0].code}-${id}`),
          name,
        })),
      ),
  ]);

/**
 * Fills in what the records have in common; callers that need another name or more fields spread
 * them over the result. The title is sought among the drawings, then the documents, and falls back
 * to 现场照片. So 'test-report.pdf' is named 检测报告.pdf, and 'problem-photo', which is in neither list,
 * becomes 现场照片.png.
 */
function record(id: string, uniqueId: string, group: string) {
  // 'site.mp4' gives mp4, and 'layout-a', without a dot, counts as png. A new kind of file also
  // needs its ending in the list of types below, or its record has no type.
  const ending = uniqueId.split('.')[1] ?? 'png';
  return {
    id,
    uniqueId,
    group,
    name: `${drawings[uniqueId] ?? documents[uniqueId] ?? '现场照片'}.${ending}`,
    type: { png: 'image/png', pdf: 'application/pdf', mp4: 'video/mp4' }[ending]!,
    url: contentUrl(uniqueId),
    creationTime: daysFromNow(-120),
    creatorUserId: '1003',
    displayName: '周晓梅',
  };
}

/** The files' contents by `uniqueId`. */
export const contents = () =>
  new Map<string, Buffer>([
    ...Object.keys(drawings).map((id) => [id, read(`drawings/${id}.png`)] as const),
    ...Object.keys(documents).map((id) => [id, read(`documents/${id}`)] as const),
    ['problem-photo', read('problem-photo.png')],
  ]);

/**
 * Paths are resolved against this module, not the working directory, so the server can be started
 * from anywhere. Reading is synchronous, and a missing file throws.
 */
const read = (path: string) => readFileSync(new URL(path, import.meta.url));

/**
 * Gives a path without an origin. Records carry it as it is, while signedUrl puts the origin in
 * front before encrypting the whole. The uniqueId is not escaped, so it must be fit for a path.
 */
export const contentUrl = (uniqueId: string) => `/api/v2/files/${uniqueId}/content`;

/** For addresses that the app only opens. */
export const signedUrl = (origin: string, uniqueId: string) => UrlEncryption.encryption(origin + contentUrl(uniqueId));
