import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import { IN_USE, type LibraryRecord } from '@app/api/v2/checks/library.model';
import { Velmor } from '@app/core/velmor';
import { placeRemark, projectRemark } from '@app/media/camera/remark/photo-remark';
import { settings } from '@app/settings';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import type { Member } from '@app/widgets/people/member.model';
import { problemTree, type ProblemItem, type ProblemNode } from '../library/problem-tree';
import type { LocalBizProblems } from '../store/local-biz-problems';
import { LocalBiz256Problems } from '../store/local-biz256-problems';

/** The problem form of the safety inspection, and all in which another business's may differ from it. */
export class EntryVariant {
  readonly needsUnit: boolean = true;
  readonly needsPerson: boolean = false;
  /** Several items may be recorded at each of several positions. */
  readonly crossesItemsAndPositions: boolean = true;
  readonly divisionMembers?: Observable<Member[]>;

  constructor(
    protected readonly local: LocalBizProblems,
    protected readonly parent: OpenedRegion,
  ) {}

  /** Whether the user is asked if the problem is kept from the supervision station. */
  get asksOwnerType(): boolean {
    return false;
  }

  /** What is noted on the photos of a part. */
  remark(part: string): string {
    return placeRemark(this.packageName + part);
  }

  tree(): Observable<ProblemNode[]> {
    const { libraries } = this.local;
    return forkJoin([libraries.categories.findAll(), libraries.findAll()]).pipe(map((all) => problemTree(...all)));
  }

  /** Told of what the user has picked. */
  picked(_items: ProblemItem[]): Observable<unknown> {
    return of(null);
  }

  /** An item as it goes into the records. */
  recorded(item: ProblemItem): ProblemItem {
    return item;
  }

  protected get packageName(): string {
    return (this.parent.parent?.name ?? '') + this.parent.name;
  }
}

class DailyInspectionVariant extends EntryVariant {
  override readonly needsUnit = !Velmor.config.get('ignore:main');
  override readonly needsPerson = !!Velmor.config.get('needliability');
  override readonly crossesItemsAndPositions = false;
  override readonly divisionMembers: Observable<Member[]>;
  /** The problems that users type outlast a refresh of the libraries. */
  private readonly keepsTyped = !!Velmor.config.get('needsave:customerquestion');

  constructor(
    protected override readonly local: LocalBiz256Problems,
    parent: OpenedRegion,
  ) {
    super(local, parent);
    this.divisionMembers = local.dvMembers.findAll();
  }

  override get asksOwnerType(): boolean {
    const project = this.parent.parentId ?? this.parent.parent?.id;
    return !!project && project === settings.ownerTypeProject;
  }

  override remark(part: string): string {
    return projectRemark(this.packageName, part);
  }

  override tree(): Observable<ProblemNode[]> {
    const { libraries, localCustomerQuestions } = this.local;
    const typed = this.keepsTyped ? localCustomerQuestions.findAll() : of([]);
    return forkJoin([libraries.categories.findAll(), libraries.findAll(), typed]).pipe(
      map(([categories, all, own]) =>
        problemTree(
          categories,
          all.map((library) => withTyped(library, own)),
          ({ state = 0 }) => !!(state & IN_USE),
        ),
      ),
    );
  }

  override picked(items: ProblemItem[]): Observable<unknown> {
    const typed = items.filter(({ id, libraryId = '' }) => this.keepsTyped && !id.startsWith(libraryId));
    return of(typed.map(({ _lib, ...item }) => item)).pipe(
      concatMap((rows) => (rows.length ? this.local.localCustomerQuestions.append(rows) : of(null))),
    );
  }

  /** The server knows a typed problem by its words. */
  override recorded(item: ProblemItem): ProblemItem {
    return item._id ? { ...item, id: item.name } : item;
  }
}

function withTyped(library: LibraryRecord, typed: ProblemItem[]): LibraryRecord {
  const targets: ProblemItem[] = [...(library.targets ?? [])];
  for (const item of typed) {
    const isKnown = targets.some(({ id, _id }) => id === item.id || (_id && _id === item._id));
    if (item.libraryId === library.id && !isKnown) targets.push({ ...item, zdy: true });
  }
  return { ...library, targets };
}

export function entryVariant(local: LocalBizProblems, parent: OpenedRegion): EntryVariant {
  return local instanceof LocalBiz256Problems
    ? new DailyInspectionVariant(local, parent)
    : new EntryVariant(local, parent);
}
