/*
 * Gathers what the report of deliveries is narrowed by and answers it as one `MaterialFilter`. On
 * start the earlier choices are put back and the two trees are loaded side by side; the page can
 * be used while they load. The blocks write their chips straight into `materialList` and
 * `regionList`, which this class shares with them, and `confirm` reads the choices from there and
 * from the scopes. The projects are read through `projects`, which comes from the base class.
 */
import { Component, inject } from '@angular/core';
import { forkJoin, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchCompletion, type MaterialCategory } from '@app/api/v2/materials/material.model';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { PushedFilter } from '@app/widgets/filter-pages/pushed-filter';
import { Scope } from '@app/widgets/filter/scope';
import { ScopeScreenComponent, type ScopeChoice } from '@app/widgets/filter/scope-screen.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import type { SelectCtrl, TreeItem } from '@app/widgets/tree/select-ctrl';
import {
  MaterialAcceptanceScreenComponent,
  type ChosenNode,
  type NodeFilter,
} from './material-acceptance-screen.component';

/**
 * What `confirm` answers, and what `ngOnInit` reads back from `selecteds`, where a field may be
 * absent.
 */
export interface MaterialFilter {
  /** The materials and their categories. */
  cl: ChosenNode[];
  /** The projects. */
  xm: ChosenNode[];
  /** The time of arrival, for which the page has no block. Answered as a list. */
  jcsj: ScopeChoice[] | ScopeChoice;
  /** "0" for all, else a `BatchCompletion`. */
  sjStatus: ScopeChoice;
}

/** Narrows the report of deliveries by materials, by projects and by whether their acceptance is complete. */
@Component({
  selector: 'material-filter-report',
  imports: [FilterFrame, LoadState, MaterialAcceptanceScreenComponent, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <acceptance-screen [data]="materialList" [disSearchBar]="true" />
      <acceptance-screen [data]="regionList" [ctrl]="regionCtrl" />
      <scope-screen [data]="sjScope" />
      <load-state [of]="trees" [isEmpty]="false" />
    </filter-frame>
  `,
})
export default class MaterialFilterReportComponent extends PushedFilter<MaterialFilter> {
  private readonly api = inject(Api);

  /**
   * Filled in place once the trees have loaded: a block whose tree was opened earlier keeps
   * looking for the list in this same object.
   */
  readonly materialList: NodeFilter = { title: '材料', label: '材料选择', list: [] };
  readonly regionList: NodeFilter = { title: '项目', label: '项目选择', list: [] };
  /**
   * Bound to nothing in the template. It carries an earlier choice from `ngOnInit` through to
   * `confirm`, so that confirming does not lose it.
   */
  readonly timeScope = new Scope('进场时间', [
    ['001', '全部'],
    ['002', '最近3天'],
    ['003', '最近7天'],
    ['004', '最近30天'],
  ]);
  readonly sjScope = new Scope('是否完成', [
    ['0', '全部'],
    [String(BatchCompletion.Open), '验收中'],
    [String(BatchCompletion.Done), '已完成'],
  ]);
  /**
   * A node that has children, or any `regionType` that is not zero, is answered from what it
   * holds, so a typed node without children gets an empty list and no request. Only an untyped
   * node without children costs a query, for projects and stages under construction.
   */
  readonly regionCtrl: SelectCtrl<Region> = {
    getChildren: ({ id, regionType, children }) =>
      children?.length || regionType
        ? of(children ?? [])
        : this.api.regions.query(
            Velmor.enterpriseId,
            id,
            RegionType.Project | RegionType.Stage,
            undefined,
            ProjectStatus.UnderConstruction,
          ),
  };
  /**
   * `forkJoin` emits once both requests have completed, so the lists are filled together; if
   * either fails, neither is set.
   */
  readonly trees = loader(() =>
    forkJoin([
      this.api.material.categorys(Velmor.enterpriseId, 'material'),
      this.api.regions.query(Velmor.enterpriseId, '', RegionType.Project),
    ]).pipe(
      tap(([categories, regions]) => {
        this.materialList.list = categories.map(withMaterialsAsLeaves);
        this.regionList.list = regions;
      }),
    ),
  );

  override ngOnInit(): void {
    super.ngOnInit();
    const { cl = [], jcsj, sjStatus } = this.selecteds ?? {};
    // A copy, so that the array of the earlier answer is not shared with the block.
    this.materialList.selectItem = [...cl];
    // Takes a single choice as well as a list: `{ id: '002' }` and `[{ id: '002' }]` both give
    // '002', while an absent value or an empty list gives undefined, the same as `choose()` in
    // `reset`.
    this.timeScope.choose([jcsj].flat()[0]?.id);
    this.sjScope.choose(sjStatus?.id);
    this.trees.load();
  }

  /**
   * Clears choices only; the loaded lists stay, so nothing is fetched again.
   */
  override reset(): void {
    super.reset();
    this.materialList.selectItem = [];
    this.timeScope.choose();
    this.sjScope.choose();
  }

  confirm(): void {
    this.answer({
      cl: this.materialList.selectItem ?? [],
      xm: this.projects,
      jcsj: [this.timeScope.chosen],
      sjStatus: this.sjScope.chosen,
    });
  }
}

/**
 * Moves the materials to where the tree looks for children: a category with a child that has
 * `material: [a, b]` becomes category, child, then a and b. The spread comes first, so `material`
 * replaces any children that the child had. Only this one level is converted, and on copies, which
 * leaves the loaded objects as they were.
 */
function withMaterialsAsLeaves(category: MaterialCategory): TreeItem {
  return { ...category, children: category.children?.map((below) => ({ ...below, children: below.material })) };
}
