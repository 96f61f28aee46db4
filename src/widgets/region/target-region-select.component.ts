/*
 * Loads two trees at once, places and libraries, and lets the user choose from them in two tabs.
 * The open tab's tree writes its choice back into `regionsSelected` or `targetsSelected`, from
 * which the tab captions are computed. Confirming emits both choices together, whichever tab is
 * open, and cancelling emits nothing. The component runs either as a dialog, with a tab open
 * throughout, or as a bar whose panel closes after each answer; the first value of `selectedIndex`
 * decides which.
 */
import { Component, EventEmitter, Input, Output, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { finalize, forkJoin, map, of, switchMap } from 'rxjs';
import { Api } from '@app/api/api';
import { libraryTree, type LibraryNode, type LibraryTree } from '@app/api/library-tree';
import { typesBelow } from '@app/api/region-ids';
import type { Enterprise } from '@app/api/v2/enterprise.model';
import { IN_USE } from '@app/api/v2/library.model';
import { RegionType, type Region } from '@app/api/v2/region.model';
import { Velmor } from '@app/core/velmor';
import { loadFailed } from '../load-failed';
import { textTail } from '../text-tail';
import type { SelectCtrl, TreeSelection } from '../tree/select-ctrl';
import { SelectTreeComponent } from '../tree/select-tree.component';

/**
 * Both enterprises and regions stand in the one tree; only a region brings a `regionType`.
 */
type Place = Enterprise & Partial<Pick<Region, 'regionType'>>;

/** In Latin letters. */
const TAB_WIDTH = 18;

/**
 * Takes a missing place too, because `isMultiple` passes the first of a list that may be empty.
 */
const isRoom = (place?: Place) => place?.regionType === RegionType.Room;
/** The targets of a library are left out here; categories have none at all. */
const isLibrary = (node?: Partial<LibraryNode>) => node?.targets?.length === 0;

/** Picks rooms from the region tree and libraries (分项) of one business type. */
@Component({
  selector: 'sort-popover',
  imports: [IonButton, IonSpinner, SelectTreeComponent],
  template: `
    <div class="nav-tabs">
      @for (tab of tabs; track tab.name; let index = $index) {
        <button [class.active]="selectedIndex === index" (click)="select(index)">
          {{ caption(tab.selected()) || tab.name }}
        </button>
      }
    </div>
    @if (selectedIndex >= 0) {
      @if (loading) {
        <div class="row">
          <ion-spinner></ion-spinner>
          正在加载……
        </div>
      } @else if (selectedIndex === 0) {
        <select-tree [nodes]="regions" [(selected)]="regionsSelected" [ctrl]="regionsCtrl"></select-tree>
      } @else {
        <select-tree [nodes]="libraries" [(selected)]="targetsSelected" [ctrl]="targetsCtrl"></select-tree>
      }
      <div class="bottom-bar">
        <ion-button fill="outline" (click)="selectCancel()">取消</ion-button>
        <ion-button (click)="selectOK()">确定</ion-button>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--surface);
    }
    .nav-tabs button {
      flex: 1 1 0;
    }
    .row {
      flex: 1;
      align-items: start;
    }
  `,
})
export class TargetRegionSelectComponent implements OnInit {
  /** The open tab. With -1 the panel is closed at first and after each answer, and a tap on a tab opens it. */
  @Input() selectedIndex = 0;
  /** The business type of the libraries. */
  @Input() typeId = 1;
  /** Nothing when the user cancels. */
  @Output() readonly selectComplelted = new EventEmitter<
    { region: TreeSelection; targets: TreeSelection } | undefined
  >();

  regions: Place[] = [];
  libraries: LibraryTree = [];
  /**
   * Kept here rather than in the trees, since switching tabs destroys one `select-tree` and
   * creates the other. The binding hands the choice back to the new one.
   */
  regionsSelected: TreeSelection = [];
  targetsSelected: TreeSelection = [];
  loading = true;

  /**
   * `selected` is a function because the tree replaces the arrays: a stored array would leave the
   * caption at the first, empty choice.
   */
  readonly tabs = [
    { name: '部位', selected: () => this.regionsSelected },
    { name: '分项', selected: () => this.targetsSelected },
  ];
  readonly regionsCtrl: SelectCtrl<Place> = {
    isMultiple: ([first]) => isRoom(first),
    canSelect: isRoom,
    // An enterprise that lists children is asked for its own next level. A node without them, such
    // as a company at the end of the enterprise tree or a region, is asked for the regions below
    // its type.
    getChildren: ({ id, regionType, children }) =>
      children?.length
        ? this.api.enterprises.query(id)
        : this.api.regions.query(Velmor.enterpriseId, id, typesBelow(regionType)),
  };
  /**
   * Has no `getChildren`, as `libraryTree` builds the whole tree from one answer.
   */
  readonly targetsCtrl: SelectCtrl<LibraryNode> = {
    isMultiple: ([first]) => isLibrary(first),
    canSelect: isLibrary,
  };

  private readonly api = inject(Api);
  private isDialog = true;

  ngOnInit(): void {
    // Remembered at the start, because `selectedIndex` changes with each tap on a tab and no
    // longer tells the two modes apart.
    this.isDialog = this.selectedIndex !== -1;
    const { enterpriseId } = Velmor;
    // Emits once, when both requests have completed, so a failure of either leaves both trees
    // empty. One enterprise with three companies gives those three as the first column, two
    // enterprises are shown as they are, and none leads to a query for projects. `finalize` ends
    // the spinner after success and failure alike.
    forkJoin([
      this.api.enterprises
        .query(enterpriseId)
        .pipe(
          switchMap((enterprises) =>
            enterprises.length
              ? of(enterprises.length === 1 && enterprises[0].children?.length ? enterprises[0].children : enterprises)
              : this.api.regions.query(enterpriseId, '', RegionType.Project),
          ),
        ),
      this.api.libraries
        .categories(enterpriseId, this.typeId, '', 'libraries', IN_USE)
        .pipe(map((categories) => (categories.length ? libraryTree(categories) : []))),
    ])
      .pipe(finalize(() => (this.loading = false)))
      .subscribe({
        next: ([regions, libraries]) => {
          this.regions = regions;
          this.libraries = libraries;
        },
        error: loadFailed(),
      });
  }

  select(index: number): void {
    this.selectedIndex = index;
  }

  /** What is chosen on the last level, or the way to it when that is one record. */
  getFullName(path: TreeSelection): string {
    const last = path.at(-1) ?? [];
    // With the path [[A], [B], [C, D]] the result is "C,D"; with [[A], [B]] it is "AB". An empty
    // path gives an empty text, and the template then falls back to the tab's own name.
    if (last.length > 1) return last.map(({ name }) => name).join(',');
    return path.map(([first]) => first?.name ?? '').join('');
  }

  /** As much of the name as a tab has room for: the place is told by its end. */
  caption(path: TreeSelection): string {
    return textTail(this.getFullName(path), TAB_WIDTH);
  }

  selectOK(): void {
    this.selectComplelted.emit({ region: this.regionsSelected, targets: this.targetsSelected });
    // Set here and not left to the parent: Angular writes an input again only when the bound value
    // changes, so a constant -1 wouldn't close the panel a second time.
    this.selectedIndex = this.isDialog ? 0 : -1;
  }

  selectCancel(): void {
    this.selectComplelted.emit(undefined);
    this.selectedIndex = this.isDialog ? 0 : -1;
  }
}
