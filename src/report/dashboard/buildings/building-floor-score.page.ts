/*
 * Shows the towers of one phase with their composite scores, and lets the user move to another
 * phase or narrow the view to one building. `region` is the state that both loaders read, so a
 * change of phase has to set it first and call `load` afterwards. Buildings and scores arrive
 * separately and meet in the template by building id. The choice runs from `choose`, which fetches
 * the phases of the project, to `offer`, which shows them in a popover and applies the answer.
 */
import { DecimalPipe } from '@angular/common';
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { projectOf } from '@app/api/region-ids';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { FloorSlabs } from '@app/widgets/building/floor-slabs.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { QualityFigures } from '../quality-figures.service';
import { findScore, scoreMark, scoresOf } from '../quality-scores';
import { ItemSelectPopover, type SelectedItem } from './item-select.popover';
import { towers } from './towers';

/**
 * Id and name suffice here, so a caller needn't hold a full `Region`; the phases from the query
 * fit as well.
 */
type Phase = Pick<Region, 'id' | 'name'>;

/** The buildings of a phase as towers, with the floors that are built and their composite scores. */
@Component({
  selector: 'building-floor-score',
  imports: [DecimalPipe, FloorSlabs, IonButton, IonContent, IonIcon, LoadState, PageHeader],
  templateUrl: './building-floor-score.page.html',
  styleUrls: ['./building-floor-score.page.css', '../score-marks.css'],
})
export default class BuildingFloorScorePage implements OnInit {
  /**
   * Set by the opener at first, and replaced in `offer` when another phase is picked.
   */
  region!: Phase;
  /** Only this one is shown. */
  protected buildingId?: string;

  protected readonly scoreMark = scoreMark;
  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly figures = inject(QualityFigures);
  /**
   * Kept because `choose` runs on a tap, outside the injection context, where `takeUntilDestroyed`
   * needs the `DestroyRef` handed to it.
   */
  private readonly page = inject(DestroyRef);

  /**
   * Buildings and floors come from one query, as the two region types are joined by `|`, and
   * `towers` shapes them for the template. An answer that yields no towers closes the page through
   * `leaveEmpty`.
   */
  readonly buildings = loader(
    () =>
      listOf(this.api.regions.query(Velmor.enterpriseId, this.region.id, RegionType.Building | RegionType.Floor)).pipe(
        map(towers),
        tap(({ length }) => length || this.leaveEmpty()),
      ),
    [],
  );

  /** By building. The towers don't wait for them. */
  readonly scores = loader(
    () =>
      this.figures
        .scoresBelow(this.region.id)
        .pipe(
          map((list) => new Map(list.map(({ id }) => [`${id}`, findScore('totalscore', scoresOf(`${id}`, list))]))),
        ),
    new Map(),
  );

  ngOnInit(): void {
    this.load();
  }

  close(): void {
    // The event goes out before the page closes. `leaveEmpty` closes without sending it.
    Velmor.events.emit('homeinvilde');
    this.nav.close();
  }

  /** Switches to the phase's node schedule. */
  qiehuan(): void {
    this.nav.push(() => import('@app/progress/plans/node-schedule.page'), { navData: this.region });
  }

  /** Another phase of the project, or one building. */
  choose(event: Event): void {
    // The query starts from the project above the current phase, which brings in the sibling
    // phases too. Its subscription ends with the page, so a late answer can't open the popover
    // over another one.
    this.api.regions
      .query(Velmor.enterpriseId, projectOf(this.region.id), RegionType.Stage | RegionType.Building)
      .pipe(this.dialogs.loading(), takeUntilDestroyed(this.page))
      .subscribe({ next: (phases) => this.offer(event, phases), error: notLoaded() });
  }

  private offer(event: Event, phases: Region[]): void {
    const itemOf = ({ id, name }: Region) => ({ value: id, label: name });
    // Phases without buildings aren't offered: choosing one would load no towers and close the
    // page.
    const data = phases
      .filter(({ children }) => children?.length)
      .map((phase) => ({ ...itemOf(phase), build: phase.children.map(itemOf) }));
    // The mark in the popover sits on the chosen building or, when the whole phase is shown, on
    // the phase.
    this.dialogs
      .popover<ItemSelectPopover, SelectedItem>(event, ItemSelectPopover, {
        data,
        id: this.buildingId ?? this.region.id,
      })
      .subscribe(({ pid, id, type }) => {
        // Must come before the early return below, because a building of the current phase changes
        // nothing but this filter. Tapping the phase itself clears it and brings all towers back.
        this.buildingId = type ? `${id}` : undefined;
        // The towers and scores of this phase are already there, so nothing is loaded again.
        if (pid === this.region.id) return;
        // `pid` is the id of one of the phases that were offered, so the search finds it.
        this.region = phases.find((phase) => phase.id === pid)!;
        this.load();
      });
  }

  private load(): void {
    // Neither waits for the other; towers can be drawn while the scores are still on their way.
    this.buildings.load();
    this.scores.load();
  }

  private leaveEmpty(): void {
    this.dialogs.toast('此分期暂未设置楼栋', 2000);
    this.nav.close();
  }
}
