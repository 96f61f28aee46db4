import { finalize, map, NEVER, tap, type Observable } from 'rxjs';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { LocalHome } from '@app/core/local/local-home';
import type { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';

/** A library of procedure acceptance (工序). */
export type Process = Pick<LibraryRecord, 'id' | 'name' | 'aliasName'>;

/**
 * The categories and subcategories that hold processes. The setting of that name may accept only some categories: it is
 * a list of their ids, the ids joined by ",", or a function that the start-up gave.
 */
export function offeredProcesses(
  categories: LibraryCategory[],
  setting: 'biz:region:categories:filter' | 'biz:region:epc:categories:filter',
): LibraryCategory[] {
  const accepted = Velmor.config.get(setting);
  const accepts = (id: string) =>
    !accepted || (typeof accepted === 'function' ? accepted(id) : String(accepted).split(',').includes(id));
  return categories
    .filter(({ id, children }) => children?.length && accepts(id))
    .map((category) => ({ ...category, children: category.children.filter(({ libraries }) => libraries?.length) }));
}

/** The processes that the user last chose at this site, on whichever page of progress. */
export class ProcessChoice {
  private isAsking = false;

  constructor(
    private readonly home: Pick<LocalHome, 'procedure' | 'enterpriseId'>,
    private readonly nav: Pick<Navigator, 'modal'>,
  ) {}

  /** Nothing when he has never chosen. */
  read(): Observable<Process[] | undefined> {
    return this.home.procedure.get(this.home.enterpriseId).pipe(map((saved) => saved?.data as Process[] | undefined));
  }

  /** Opens the filter: yields what is chosen there, and completes when it has closed. */
  ask(list: LibraryCategory[], sel: Process[]): Observable<Process[]> {
    // A second opening would end at once without an answer, and the page below the first would take that for its end.
    if (this.isAsking) return NEVER;
    this.isAsking = true;
    return this.nav
      .modal(() => import('./process-filter.page'), { list, sel }, { slide: true })
      .pipe(
        tap((data: Process[]) => this.home.procedure.addOrUpdateInvoke({ id: this.home.enterpriseId, data })),
        finalize(() => (this.isAsking = false)),
      );
  }
}
