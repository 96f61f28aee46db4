import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { DangerousProject, GradeEntry } from '@app/api/v2/safety/dangerous.model';
import { Velmor } from '@app/core/velmor';
import { GradeTag } from './levels';

/** What a target of a grading library is for. */
export const GradeTargetKind = { Matched: 1, Chosen: 2, Information: 4 } as const;

export interface GradeGroup<Entry = GradeEntry> {
  /** `GradeTargetKind` */
  type: number;
  targets: LibraryTarget[];
  value: Entry;
}

export interface GradeSection<Entry = GradeEntry> {
  lib: LibraryRecord;
  targets: GradeGroup<Entry>[];
}

/** What was graded, library by library. */
export function loggedSections(libraries: LibraryRecord[], log: GradeEntry[]): GradeSection<GradeEntry | undefined>[] {
  return libraries.map((lib) => section(lib, log, (found) => found));
}

/** The libraries of one level, with copies of the record's entries and new ones where it has none. */
export function gradingSections(libraries: LibraryRecord[], type: number, project: DangerousProject): GradeSection[] {
  const { id: recordId, gradeDetailRecord = [] } = project.record!;
  return libraries
    .filter(({ flags }) => Number(flags) === type)
    .map((lib) =>
      section(lib, gradeDetailRecord, (found, item) => ({
        ...(found ?? {
          id: Velmor.uuid(),
          dangerousId: project.id,
          recordId,
          libraryId: lib.id,
          libraryName: lib.name,
          targetId: item?.id ?? '',
          targetName: item?.name ?? '',
          tag: item ? GradeTag.Information : GradeTag.Level,
          type,
        }),
      })),
    );
}

/** A library has one level entry, also where two groups share it. */
export const entriesOf = (sections: GradeSection[]): GradeEntry[] => [
  ...new Set(sections.flatMap(({ targets }) => targets.map(({ value }) => value))),
];

/** What a level entry says of its target, or of having none. */
export const gradeOf = (target?: LibraryTarget) => ({
  targetId: target?.id ?? '',
  targetName: target?.name ?? '',
  options: target?.options,
});

function section<Entry>(
  lib: LibraryRecord,
  entries: GradeEntry[],
  take: (found: GradeEntry | undefined, item?: LibraryTarget) => Entry,
): GradeSection<Entry> {
  const ofKind = (kind: number) => (lib.targets ?? []).filter(({ target }) => Number(target) === kind);
  const level = take(entries.find(({ libraryId, tag }) => libraryId === lib.id && Number(tag) === GradeTag.Level));
  const groups = [
    ...[GradeTargetKind.Matched, GradeTargetKind.Chosen].map((type) => ({ type, targets: ofKind(type), value: level })),
    ...ofKind(GradeTargetKind.Information).map((item) => {
      const found = entries.find(({ targetId }) => targetId === item.id);
      return { type: GradeTargetKind.Information, targets: [item], value: take(found, item) };
    }),
  ];
  return { lib, targets: groups.filter(({ targets }) => targets.length) };
}
