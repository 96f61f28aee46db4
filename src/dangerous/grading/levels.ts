import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { DynamicLevel, StaticLevel, type DynamicInfoEntry, type GradeEntry } from '@app/api/v2/safety/dangerous.model';

/** Which level is graded; also the `flags` of the libraries that grade it. */
export const GradeType = { Static: 1, Dynamic: 2 } as const;

/** The `flags` of a library that is shown with either level, and grades none. */
const FOR_BOTH = 4;

export const GradeTag = { Level: 1, Information: 4 } as const;

type Code = number | null | undefined;

const STATIC: Record<number, string> = { [StaticLevel.I]: 'Ⅰ', [StaticLevel.II]: 'Ⅱ', [StaticLevel.III]: 'Ⅲ' };
const DYNAMIC: Record<number, string> = { [DynamicLevel.A]: 'A', [DynamicLevel.B]: 'B', [DynamicLevel.C]: 'C' };

export const staticLabel = (code: Code): string => STATIC[code ?? 0] ?? '';
export const dynamicLabel = (code: Code): string => DYNAMIC[code ?? 0] ?? '';

/** "Ⅱ级"; nothing without a label. */
export const caption = (label: string): string => label && `${label}级`;

export const ofType = (entries: GradeEntry[], type: number) => entries.filter((entry) => Number(entry.type) === type);

export const librariesFor = (libraries: LibraryRecord[], type: number) =>
  libraries.filter(({ flags }) => [type, FOR_BOTH].includes(Number(flags)));

/** The gravest grade decides, and only once every library has one. */
export function levelOf(entries: GradeEntry[], type: number): number | undefined {
  const grades = ofType(entries, type)
    .filter(({ tag }) => Number(tag) === GradeTag.Level)
    .map(({ options }) => Number(options));
  return grades.length && grades.every(Boolean) ? Math.min(...grades) : undefined;
}

/** The gravest of the targets that the week's information names. */
export function gravest(details: DynamicInfoEntry[], libraries: LibraryRecord[]): number | undefined {
  const optionsOf = ({ libraryId, targetId }: DynamicInfoEntry) =>
    libraries.find(({ id }) => id === libraryId)?.targets?.find(({ id }) => id === targetId)?.options;
  const levels = details.flatMap((entry) => Number(optionsOf(entry)) || []);
  return levels.length ? Math.min(...levels) : undefined;
}
