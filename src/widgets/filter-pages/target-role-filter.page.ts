/*
 * Edits one `filterData` record through two tree blocks, a row for members and a set of party
 * chips, and closes the modal with it. `ngOnInit` fills in defaults, hands the earlier picks to
 * the blocks and starts both loaders, whose results land in the `list` of each block. Picks come
 * back through `xmFilter`, members through `goTo`. The blocks keep their own `selectItem` lists,
 * so these have to be set together with `filterData`.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { openPicker } from '../picker/open-picker';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { FilterKind } from '../report-filter/filter-pickers';
import { FilterRows } from '../report-filter/filter-rows.component';
import { FilterTrees, type Place } from '../report-filter/filter-trees';
import type { FilterPaths } from '../report-filter/selection-path';
import type { SelectCtrl, TreeItem, TreeSelection } from '../tree/select-ctrl';
import type { TreeChip } from '../tree/tree-chips.component';
import { TreeSelectScreenComponent, type TreeFilter } from '../tree/tree-select-screen.component';

/** Places and libraries are flat lists here, not paths. */
export interface TargetRoleResult {
  /** A bit set of enterprise types. */
  roleType?: number;
  region?: TreeChip[];
  targets?: TreeChip[];
  member?: TreeSelection;
}

const { Supervision, Construction, Developer } = EnterpriseType;
/**
 * The union of the three party bits, which stands for 全部 and is the default.
 */
const ALL_ROLES = Supervision | Construction | Developer;

/** Below the first column a library or category is told with the one that holds it. */
function withFullNames(nodes: TreeItem[], parent?: TreeItem): TreeItem[] {
  // Builds copies, so the loaded tree keeps its nodes as they were. The name reaches up one level
  // only: in A > B > C, B becomes "A/B" and C becomes "B/C". The first column gets no `fullName`
  // here, and a node without `children` stays without.
  return nodes.map((node) => ({
    ...node,
    ...(parent && { fullName: `${parent.name}/${node.name}` }),
    children: node.children && withFullNames(node.children, node),
  }));
}

/** A modal that narrows a report by places, libraries, members and the parties that recorded. */
@Component({
  selector: 'target-role-filter',
  imports: [FilterFrame, FilterRows, LoadState, TreeSelectScreenComponent],
  template: `
    <filter-frame (cleared)="cancel()" (confirm)="sure()">
      <acceptance-screen
        [data]="regionList"
        [ctrl]="regionsCtrl"
        [showsFullNames]="true"
        (selectComplelted)="xmFilter('region', $event)"
      >
        <load-state [of]="regions" />
      </acceptance-screen>
      <acceptance-screen
        [data]="targetsList"
        [ctrl]="trees.targetsCtrl"
        [showsFullNames]="true"
        (selectComplelted)="xmFilter('targets', $event)"
      >
        <load-state [of]="libraries" />
      </acceptance-screen>
      <filter-rows [paths]="{ member: filterData.member }" [kinds]="kinds" (goTo)="goTo($event)" />
      <div class="sub-title">检查单位</div>
      <div class="chips four">
        @for (role of roles; track role.type) {
          <button class="chip" [class.selected]="filterData.roleType === role.type" (click)="setRoleType(role.type)">
            {{ role.name }}
          </button>
        }
      </div>
    </filter-frame>
  `,
  styles: `
    acceptance-screen {
      display: block;
      border-bottom: 1px solid var(--line);
    }
  `,
})
export default class TargetRoleFilterPage implements OnInit {
  /**
   * Read when the libraries are loaded and when the picker opens, so it has to be set before
   * `ngOnInit` runs.
   */
  batchType?: number;

  /** The answer of the last time. It is never changed. */
  filterData: TargetRoleResult = {};
  readonly regionList: TreeFilter = { title: '', label: '项目', list: [] };
  readonly targetsList: TreeFilter = { title: '', label: '分部分项', list: [] };

  /**
   * Has to stand above `regionsCtrl`, which spreads a part of it while the fields are being set
   * up.
   */
  readonly trees = new FilterTrees(inject(Api));
  readonly regions = loader(() => this.trees.regions().pipe(tap((roots) => (this.regionList.list = roots))), []);
  readonly libraries = loader(
    () => this.trees.libraries(this.batchType).pipe(tap((tree) => (this.targetsList.list = withFullNames(tree)))),
    [],
  );
  /**
   * The shared controller with one method replaced: children get a `fullName` that grows with each
   * level and has no separator. Under a parent with the `fullName` "AB", a place "C" becomes
   * "ABC"; under a parent without one it is just "C".
   */
  readonly regionsCtrl: SelectCtrl<Place> = {
    ...this.trees.regionsCtrl,
    getChildren: (parent) =>
      listOf(this.trees.placesBelow(parent)).pipe(
        map((places) => places.map((place) => ({ ...place, fullName: (parent.fullName ?? '') + place.name }))),
      ),
  };

  /**
   * Places and libraries have their own blocks above, so the rows are left with the members.
   */
  protected readonly kinds = [FilterKind.Members];
  /**
   * A chip is marked when its number equals `roleType` exactly, so a sum of just two parties would
   * mark none.
   */
  protected readonly roles = [
    { type: ALL_ROLES, name: '全部' },
    { type: Construction, name: '施工单位' },
    { type: Supervision, name: '监理单位' },
    { type: Developer, name: Velmor.config.get('party:name') || '甲方' },
  ];
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // A new object, so that later picks do not write into the record the page was opened with. A
    // `roleType` already in that record wins over the default because it is spread last.
    this.filterData = { roleType: ALL_ROLES, ...this.filterData };
    // Copies again, so that the list of the block and the one in `filterData` are separate arrays.
    this.regionList.selectItem = [...(this.filterData.region ?? [])];
    this.targetsList.selectItem = [...(this.filterData.targets ?? [])];
    this.regions.load();
    this.libraries.load();
  }

  xmFilter(key: 'region' | 'targets', chips?: TreeChip[]): void {
    // Called without chips, this clears the key.
    this.filterData[key] = chips;
  }

  setRoleType(roleType: number): void {
    this.filterData.roleType = roleType;
  }

  goTo(type: FilterKind): void {
    openPicker(this.nav, 'SortSelectComponent', { type, batchType: this.batchType }).subscribe(
      ({ member }: FilterPaths) => member && (this.filterData.member = member),
    );
  }

  /** 重置: the modal stays open. */
  cancel(): void {
    // Leaves out places, libraries and members, and the two blocks are emptied below to match. The
    // loaded trees stay, so nothing has to be fetched again.
    this.filterData = { roleType: ALL_ROLES };
    this.regionList.selectItem = [];
    this.targetsList.selectItem = [];
  }

  sure(): void {
    this.nav.close(this.filterData);
  }
}
