import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import {
  DangerousAction,
  DangerousStatus,
  type DangerousOperationRecord,
  type DangerousProject,
  type DangerousWorkRecord,
  type DynamicInfoEntry,
  type GradeEntry,
} from '@app/api/v2/safety/dangerous.model';
import { Velmor } from '@app/core/velmor';
import { decimal, matchTarget } from '../grading/conditions';
import { entriesOf, gradeOf, gradingSections } from '../grading/grade-sections';
import { dynamicLabel, GradeTag, GradeType, levelOf } from '../grading/levels';

/** The `options` of a weekly library. */
export const RowKind = { Number: 1, Choice: 2 } as const;

const DAILY_RECORD = { flags: 8, scope: 1 };

export interface WeeklyRow {
  library: LibraryRecord;
  target?: LibraryTarget;
  /** The number that was typed, or the name of the chosen target. */
  situation: string;
}

/** The week's update of a sub-project while it is entered. It works on a copy, and goes on from one that still waits. */
export class WeeklyUpdate {
  readonly value: DangerousProject & { record: DangerousOperationRecord };
  readonly rows: WeeklyRow[];
  /** The library of the daily work records, where the category has one. */
  readonly library8?: LibraryRecord;
  /** The work record that the server does not have yet. */
  record?: DangerousWorkRecord;
  /** Something has been changed on this visit. */
  isEdited = false;

  /** The same for each try. */
  private readonly eliminationId = Velmor.uuid();

  constructor(downloaded: DangerousProject, libraries: LibraryRecord[], waiting?: DangerousProject) {
    const { nextPlan, dynamicLevel, dynamicLevelName } = waiting ?? downloaded;
    // With the package's own id, two updates between two downloads would be one operation.
    const record = waiting?.record ?? {
      gradeDetailRecord: [],
      ...downloaded.record,
      id: Velmor.uuid(),
      dangerousId: downloaded.id,
      action: DangerousAction.Update,
    };
    this.value = Velmor.copy({ ...downloaded, nextPlan, dynamicLevel, dynamicLevelName, record }, true);

    const own = libraries.filter(({ categoryId }) => categoryId === downloaded.libCategoryId);
    this.rows = own
      .filter(({ flags }) => Number(flags) === GradeType.Dynamic)
      .map((stored) => {
        // The server leaves out an empty list.
        const library = { ...stored, targets: stored.targets ?? [] };
        const saved = waiting?.details?.find(({ libraryId }) => libraryId === library.id);
        return { library, target: targetOf(library, saved?.targetId), situation: String(saved?.value ?? '') };
      });
    this.library8 = own.find(
      ({ flags, scope }) => Number(flags) === DAILY_RECORD.flags && Number(scope) === DAILY_RECORD.scope,
    );
    this.record = waiting?.records?.find(({ id }) => !id);
  }

  /** One row is enough. */
  get isFilled(): boolean {
    return this.rows.some(({ situation }) => situation.trim());
  }

  /** The first row whose number is none, such as a lone sign. */
  get unreadable(): WeeklyRow | undefined {
    const isNumber = ({ library }: WeeklyRow) => Number(library.options) === RowKind.Number;
    return this.rows.find((row) => isNumber(row) && row.situation.trim() && Number.isNaN(decimal(row.situation)));
  }

  /** Takes a typed number. */
  changeTarget(text: string, row: WeeklyRow): void {
    Object.assign(row, { target: matchTarget(row.library.targets, text), situation: text });
    this.setLevel(this.levelOfRows);
  }

  /** Without a target it empties the row. */
  choose(target: LibraryTarget | undefined, row: WeeklyRow): void {
    Object.assign(row, { target, situation: target?.name ?? '' });
    this.setLevel(this.levelOfRows);
  }

  setPlan(text: string): void {
    this.isEdited ||= text !== (this.value.nextPlan ?? '');
    this.value.nextPlan = text;
  }

  setWorkRecord(record: DangerousWorkRecord): void {
    this.record = record;
    this.isEdited = true;
  }

  /** The record for the grading, which asks about the same libraries as the rows and so begins with their values. */
  forGrading(): DangerousProject {
    const libraries = this.rows.map(({ library }) => library);
    const gradeDetailRecord = entriesOf(gradingSections(libraries, GradeType.Dynamic, this.value)).map((entry) => {
      const row = this.rowOf(entry);
      return row ? { ...entry, ...gradeOf(row.target), situation: row.situation } : entry;
    });
    return { ...this.value, record: { ...this.value.record, gradeDetailRecord } };
  }

  /** A grading that is left unfinished does not take away the level that the sub-project has. */
  takeGrades(entries: GradeEntry[]): void {
    for (const entry of entries) {
      const row = this.rowOf(entry);
      if (row) Object.assign(row, { target: targetOf(row.library, entry.targetId), situation: entry.situation ?? '' });
    }
    this.value.record.gradeDetailRecord = entries;
    this.setLevel(this.levelOfRows ?? this.value.dynamicLevel);
  }

  /** The row for the upload table. */
  toSave(): DangerousProject {
    const { lastModificationTime, details, records, ...project } = this.value;
    const { record } = project.record.gradeDetailRecord?.length ? this.forGrading() : project;
    const dynamicLevel = levelOf(record!.gradeDetailRecord ?? [], GradeType.Dynamic) ?? record!.dynamicLevel;
    return {
      ...project,
      record: { ...record!, dynamicLevel },
      details: this.withRows(details ?? []),
      records: [...(records ?? []), ...(this.record ? [this.record] : [])],
    };
  }

  /** An operation of its own: an update that still waits keeps its place in the log. */
  toEliminate(): DangerousProject {
    const record = {
      ...this.value.record,
      id: this.eliminationId,
      action: DangerousAction.Eliminate,
      gradeDetailRecord: [],
    };
    return { ...this.value, status: DangerousStatus.NotUnderWay, record };
  }

  /** The gravest of the rows that have a target. */
  private get levelOfRows(): number | undefined {
    const levels = this.rows.flatMap(({ target }) => Number(target?.options) || []);
    return levels.length ? Math.min(...levels) : undefined;
  }

  private setLevel(dynamicLevel: number | undefined): void {
    Object.assign(this.value, { dynamicLevel, dynamicLevelName: dynamicLabel(dynamicLevel) });
    this.isEdited = true;
  }

  private rowOf({ libraryId, tag }: GradeEntry): WeeklyRow | undefined {
    return Number(tag) === GradeTag.Level ? this.rows.find(({ library }) => library.id === libraryId) : undefined;
  }

  private withRows(details: DynamicInfoEntry[]): DynamicInfoEntry[] {
    const entries = new Map(details.map((entry) => [entry.libraryId, entry]));
    for (const { library, target, situation } of this.rows)
      entries.set(library.id, {
        dangerousId: this.value.id,
        libraryId: library.id,
        libraryName: library.name,
        type: GradeType.Dynamic,
        ...entries.get(library.id),
        targetId: target?.id ?? '',
        targetName: target?.name ?? '',
        value: situation || null,
      });
    return [...entries.values()];
  }
}

const targetOf = ({ targets }: LibraryRecord, targetId?: string) => targets.find(({ id }) => id === targetId);
