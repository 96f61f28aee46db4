/*
 * Loads the developer enterprises and puts them into the caller's `data.list`, from which the
 * screen shows the tree. Opening a node goes through `ctrl` to `placesBelow`, which uses the
 * children at hand or asks for the regions of a company. The chips that the screen reports are
 * passed on unchanged.
 */
import { Component, EventEmitter, Input, Output, inject, type OnInit } from '@angular/core';
import { map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import type { SelectCtrl } from '../tree/select-ctrl';
import type { TreeChip } from '../tree/tree-chips.component';
import { TreeSelectScreenComponent, type TreeFilter } from '../tree/tree-select-screen.component';
import type { Place } from './filter-trees';

/**
 * Asked for in one query, because a region's children are later read from the node and never
 * requested.
 */
const PROJECTS_AND_STAGES = RegionType.Project | RegionType.Stage;

/** A block of a filter page that collects companies, projects and stages as chips in `data.selectItem`. */
@Component({
  selector: 'project-filter',
  imports: [LoadState, TreeSelectScreenComponent],
  template: `
    <acceptance-screen
      [data]="data"
      [ctrl]="ctrl"
      [showsFullNames]="true"
      (selectComplelted)="selectComplelted.emit($event)"
    >
      <load-state [of]="developers" />
    </acceptance-screen>
  `,
})
export class ProjectFilter implements OnInit {
  @Input({ required: true }) data!: TreeFilter;
  @Output() readonly selectComplelted = new EventEmitter<TreeChip[]>();

  readonly developers = loader(
    () =>
      this.api.enterprises
        .query(Velmor.enterpriseId, undefined, undefined, undefined, EnterpriseType.Developer)
        .pipe(tap((roots) => (this.data.list = roots))),
    [],
  );
  /** A stage is told with its project: most projects have a 一期. */
  readonly ctrl: SelectCtrl<Place> = {
    // Stage 一期 below project 花园 gets the full name 花园一期. The places are copied, so the nodes in
    // `children` stay untouched, and each call returns new objects.
    getChildren: (parent) =>
      this.placesBelow(parent).pipe(
        map((places) =>
          parent.regionType ? places.map((place) => ({ ...place, fullName: parent.name + place.name })) : places,
        ),
      ),
  };

  private readonly api = inject(Api);

  ngOnInit(): void {
    // Not before `ngOnInit`: the answer is written into `data`, an input that isn't set yet in the
    // constructor.
    this.developers.load();
  }

  private placesBelow({ id, regionType, children }: Place): Observable<Place[]> {
    // A region without children ends here with an empty list. Only an enterprise without children
    // reaches the query.
    if (children?.length || regionType) return of(children ?? []);
    const { enterpriseId } = Velmor;
    return this.api.regions.query(enterpriseId, id, PROJECTS_AND_STAGES, undefined, ProjectStatus.UnderConstruction);
  }
}
