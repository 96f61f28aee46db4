import { map, of, switchMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { libraryTree, type LibraryNode, type LibraryTree } from '@app/api/library-tree';
import { typesBelow } from '@app/api/region-ids';
import { IN_USE } from '@app/api/v2/checks/library.model';
import type { Enterprise, EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import type { SelectCtrl } from '../tree/select-ctrl';

/** An enterprise, or a region when it has a type. */
export type Place = Enterprise & Partial<Pick<Region, 'regionType' | 'fullName'>>;

/** Where the region tree offers only what is under construction. */
export type OnlyActive = 'always' | 'never' | 'underEnterprises';

const MEMBERS = 6;

const isRoom = (place?: Place) => place?.regionType === RegionType.Room;
/** The targets of a library are left out here; categories have none at all. */
const isLibrary = (node?: Partial<LibraryNode>) => node?.targets?.length === 0;

/** The trees by which reports are narrowed: places down to the rooms, libraries, and members. */
export class FilterTrees {
  readonly regionsCtrl: SelectCtrl<Place> = {
    isMultiple: ([first]) => isRoom(first),
    canSelect: isRoom,
    getChildren: (place) => this.placesBelow(place),
  };
  readonly targetsCtrl: SelectCtrl<LibraryNode> = {
    isMultiple: ([first]) => isLibrary(first),
    canSelect: isLibrary,
  };

  constructor(
    private readonly api: Pick<Api, 'enterprises' | 'regions' | 'libraries'>,
    private readonly onlyActive: OnlyActive = 'never',
  ) {}

  /** The first column. A single enterprise is skipped, and a site without enterprises starts with its projects. */
  regions(): Observable<Place[]> {
    return this.api.enterprises.query(Velmor.enterpriseId).pipe(
      switchMap((enterprises): Observable<Place[]> => {
        if (!enterprises?.length) return this.projects();
        return of(enterprises.length === 1 && enterprises[0].children?.length ? enterprises[0].children : enterprises);
      }),
    );
  }

  projects(): Observable<Place[]> {
    return this.api.regions.query(Velmor.enterpriseId, '', RegionType.Project);
  }

  placesBelow({ id, regionType, children }: Place): Observable<Place[]> {
    if (!regionType && children?.length) return this.api.enterprises.query(id);
    const isNarrowed = this.onlyActive === 'always' || (this.onlyActive === 'underEnterprises' && !regionType);
    const status = isNarrowed ? ProjectStatus.UnderConstruction : undefined;
    return this.api.regions.query(Velmor.enterpriseId, id, typesBelow(regionType), undefined, status);
  }

  /** Of a set of businesses; without one, of all. */
  libraries(batchType?: number | null): Observable<LibraryTree> {
    return this.api.libraries
      .categories(Velmor.enterpriseId, batchType, '', 'libraries', IN_USE)
      .pipe(map((categories) => libraryTree(categories ?? [])));
  }

  /** While nothing is typed, the search is for "1", which every mobile number holds. */
  members(key?: string): Observable<EnterpriseMember[]> {
    return this.api.enterprises.members(Velmor.enterpriseId, MEMBERS, key || '1', 1, undefined, true);
  }
}
