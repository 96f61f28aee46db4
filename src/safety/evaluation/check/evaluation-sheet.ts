/*
 * Holds the ratings of one subcategory in memory between the task's local tables and the pages.
 * `open` joins libraries, options, results and problems into target objects, the pages change
 * these objects in place, and `save` writes them back. The same objects are reached through
 * `items` and through the private flat list, so they must be changed and not replaced. Photos
 * don't pass through here: they are already in the file table and are found by the names of their
 * groups.
 */
import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import type { LibraryCategory, LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import {
  FAILS_STANDARD,
  type EvaluationOptionRecord,
  type EvaluationProblemRecord,
  type EvaluationResultRecord,
} from '@app/api/v2/safety/safety-evaluation.model';
import { Velmor } from '@app/core/velmor';
import { checkPhotoGroup } from '../check-photo-group';
import type { LocalSafetyEvaluation } from '../local-safety-evaluation';

/** The `flags` of a target whose rating must be shown by photos. */
const NEEDS_PHOTOS = 1;

export interface RatedTarget extends LibraryTarget {
  /** Its subcategory. */
  categoryId: string;
  /** The id of the chosen option. */
  scoreType?: number;
  /** The option that has gone up already; one that is chosen now takes its place. */
  uploaded?: number;
  /** While it fails the standard. The problem pages change the list. */
  problems?: EvaluationProblemRecord[];
}

export interface RatedItem extends LibraryRecord {
  targets: RatedTarget[];
}

/**
 * A target without a rating needs none yet, and one that fails has photos with its problems
 * instead.
 */
export const needsPhotos = ({ flags, scoreType }: RatedTarget) =>
  flags === NEEDS_PHOTOS && scoreType !== undefined && scoreType !== FAILS_STANDARD;

/**
 * The option's id becomes a number, as the ids of the options do in `open`; a target without a
 * result stays undefined, which means unrated.
 */
const optionOf = (result?: EvaluationResultRecord) => result && Number(result.specificId);

type Rating = Pick<RatedTarget, 'id' | 'scoreType' | 'problems'>;

/** The targets of one subcategory as they are rated. Ratings and problems reach the task's tables by `save`. */
export class EvaluationSheet {
  private readonly targets: RatedTarget[];

  constructor(
    private readonly local: LocalSafetyEvaluation,
    private readonly subCategory: Pick<LibraryCategory, 'id' | 'name'>,
    readonly items: RatedItem[],
    readonly options: EvaluationOptionRecord[],
  ) {
    this.targets = items.flatMap(({ targets }) => targets);
  }

  /**
   * Reads all tables once and emits a single sheet. Later changes in the tables don't reach it, so
   * a page that wants them must open another.
   */
  static open(
    local: LocalSafetyEvaluation,
    subCategory: Pick<LibraryCategory, 'id' | 'name'>,
  ): Observable<EvaluationSheet> {
    const isOwn = ({ categoryId }: { categoryId: string }) => categoryId === subCategory.id;
    return forkJoin([
      local.libraries.findAll(isOwn),
      local.dir.findAll(),
      local.loadSafetyEvaluationData.findAll(),
      local.loadSafetyEvaluationProblem.findAll(isOwn),
      local.uploaded.findAll(),
    ]).pipe(
      map(([libraries, options, results, problems, uploaded]) => {
        // Stored problems are attached only if the stored rating is the failing one. Such a target
        // gets a list even when it is empty, any other gets undefined.
        const restored = (target: LibraryTarget): RatedTarget => {
          const isOfTarget = ({ targetId }: { targetId: string }) => targetId === target.id;
          const [scoreType, sent] = [results, uploaded].map((rows) => optionOf(rows.find(isOfTarget)));
          const own = scoreType === FAILS_STANDARD ? problems.filter(isOfTarget) : undefined;
          return { ...target, categoryId: subCategory.id, scoreType, uploaded: sent, problems: own };
        };
        const items = libraries.map((library) => ({ ...library, targets: (library.targets ?? []).map(restored) }));
        // `save` looks for the chosen option with ===, which would miss an id that is still a
        // string.
        const numbered = options.map((option) => ({ ...option, id: Number(option.id) }));
        return new EvaluationSheet(local, subCategory, items, numbered);
      }),
    );
  }

  /** All that the user says. */
  get ratings(): Rating[] {
    return this.targets.map(({ id, scoreType, problems }) => ({ id, scoreType, problems }));
  }

  /**
   * Puts ratings back into the existing targets, matched by id, so that pages holding a target see
   * them. Targets that aren't in the list stay as they are.
   */
  set ratings(ratings: Rating[]) {
    for (const { id, scoreType, problems } of ratings)
      for (const target of this.targets) if (target.id === id) Object.assign(target, { scoreType, problems });
  }

  get isRated(): boolean {
    return this.targets.some(({ scoreType }) => scoreType !== undefined);
  }

  /** Those of the targets and of their problems. */
  get photoGroups(): string[] {
    // The dash before the star belongs to the pattern: the problems of T1 lie under "…-T1-", which
    // the group of T11 doesn't begin with.
    return this.targets.flatMap((target) => [this.photoGroup(target), `${this.photoGroup(target)}-*`]);
  }

  photoGroup({ id }: RatedTarget): string {
    return checkPhotoGroup(this.local.taskId, id);
  }

  /** As the store has them: the widget of a folded target tells nothing. */
  async lacksPhotos(): Promise<boolean> {
    const groups = new Set((await firstValueFrom(this.local.files.findAll())).map(({ group }) => group));
    return this.targets.some((target) => needsPhotos(target) && !groups.has(this.photoGroup(target)));
  }

  /**
   * Refuses before it writes: if a problem that is to go may not be deleted, `checkDeletion`
   * throws and the tables keep their state. Results come next, then problems, and photos last.
   */
  async save(): Promise<void> {
    const { libraries, loadSafetyEvaluationData: results, loadSafetyEvaluationProblem: problems } = this.local;
    const category = await firstValueFrom(libraries.categories.get(this.subCategory.id.slice(0, -5)));
    const earlier = await firstValueFrom(results.findAll());
    const found = this.targets.flatMap((target) => target.problems ?? []);
    // Covers every stored problem of the sheet's targets, also of those that no longer fail.
    // Stored P1 and P2 with only P2 left in the list make P1 the one that is gone.
    const isReplaced = ({ targetId }: EvaluationProblemRecord) => this.targets.some(({ id }) => id === targetId);
    const gone = (row: EvaluationProblemRecord) => isReplaced(row) && !found.some(({ id }) => id === row.id);
    await this.local.checkDeletion((await firstValueFrom(problems.findAll(gone))).map(({ id }) => id));
    const records = this.items.flatMap((item) =>
      item.targets
        .filter(({ scoreType }) => scoreType !== undefined)
        .map((target, orderNo): EvaluationResultRecord => {
          const option = this.options.find(({ id }) => id === target.scoreType)!;
          const { id: specificId, name: specificName, shouldScore, realScore } = option;
          const record = earlier.find(({ targetId }) => targetId === target.id);
          // A known record keeps its id and its other fields, and only the four of the option are
          // written anew. An unrated target has been filtered out, so an option is looked up for
          // real choices only.
          return {
            ...(record ?? this.newResult(category!, item, target, orderNo)),
            specificId,
            specificName,
            shouldScore,
            realScore,
          };
        }),
    );
    await firstValueFrom(results.append(records));
    await firstValueFrom(problems.local.exchange(isReplaced, found));
    // Comes after the exchange, when the problem table no longer has the deleted rows. A failure
    // here goes to the error handler and doesn't make the finished save fail.
    await firstValueFrom(this.local.dropStrayPhotos(this.targets.map(({ id }) => id))).catch(Velmor.error());
  }

  /**
   * Has no option fields; `save` lays them over it. Names and weights are copied into the record,
   * so it can be read without the library.
   */
  private newResult(category: LibraryCategory, item: RatedItem, target: RatedTarget, orderNo: number) {
    return {
      id: Velmor.uuid(),
      taskId: this.local.taskId,
      categoryId: category.id,
      categoryName: category.name,
      weights: category.weights,
      subCategoryId: this.subCategory.id,
      subCategoryName: this.subCategory.name,
      libraryId: item.id,
      libraryName: item.name,
      targetId: target.id,
      targetName: target.name,
      orderNo,
    };
  }
}
