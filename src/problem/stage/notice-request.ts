import { RectifyAction, type ProblemResult } from '@app/api/v2/checks/problem.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { DrawingTable } from '@app/core/local/models/drawings/drawing-table';

/** What a rectification notice is about: a stage, or a region in it. */
export interface NoticeSubject {
  id: string;
  title: string;
  /** Each line also names the responsible person, and who submitted the last rectification. */
  namesPersons?: boolean;
}

/** The body from which the server makes the notice. No ".dwg" drawing can be printed. */
export function noticeRequest(
  { id, title, namesPersons }: NoticeSubject,
  problems: ProblemResult[],
  drawings: RegionDrawing[],
  files: Pick<FileRecord, 'id' | 'uniqueId' | 'name'>[],
) {
  const keys = new Set(files.filter(({ name }) => !name?.includes('.dwg')).flatMap((file) => [file.id, file.uniqueId]));
  const printable = drawings.filter(({ drawingId }) => keys.has(drawingId));
  // A position means something only on the drawing on which it was marked.
  const drawingOf = ({ drawingId = '', regionId }: ProblemResult) =>
    keys.has(drawingId) ? drawingId : DrawingTable.query(printable, { id: regionId })?.drawingId;
  const persons = ({ liabilityName, rectifyRecords }: ProblemResult) => ({
    liabilityName,
    refityMan: rectifyRecords?.findLast(({ status }) => status === RectifyAction.Submit)?.creatorUserName ?? '',
  });

  return {
    title,
    staging: title,
    stagingId: id,
    accountabilityUnitName: [...new Set(problems.flatMap((problem) => problem.accountabilityUnitName || []))].join(','),
    records: problems.map((problem) => ({
      id: problem.id,
      targetDes: [problem.lib_CategoryName, problem.libraryName, problem.targetName].filter(Boolean).join('/'),
      createMan: problem.rectifyRecords?.[0]?.creatorUserName,
      regionName: problem.regionName?.replace(title, ''),
      refityStatus: '',
      photo: problem.groupId,
      map: drawingOf(problem),
      refityMan: '',
      lat: problem.lat,
      lng: problem.lng,
      ...(namesPersons && persons(problem)),
    })),
  };
}
