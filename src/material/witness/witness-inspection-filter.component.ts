/*
 * Offers the states of a witness test as a list in which one can be marked, and closes the page
 * with the choice. The last tapped choice is kept in `tapped`, apart from the list itself;
 * resetting renews the list and forgets the tap together.
 */
import { Component, inject } from '@angular/core';
import { WitnessStatus } from '@app/api/v2/materials/witness.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ScopeScreenComponent, type ScopeChoice } from '@app/widgets/filter/scope-screen.component';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { stateNames } from './witness-states';

/** The id of 全部 is null. */
export type StateChoice = ScopeChoice<number | null>;

const { Pass, Fail, Other, Untested } = WitnessStatus;

/**
 * A function, so that each reset gets new objects of which 全部 alone is selected.
 */
const states = (): StateChoice[] => [
  { id: null, name: '全部', selected: true },
  ...[Pass, Fail, Other, Untested].map((id) => ({ id, name: stateNames[id], selected: false })),
];

/** Answers the state that is marked. The event "selectComplelted" tells only one that was tapped. */
@Component({
  selector: 'witness-inspection-filter',
  imports: [FilterFrame, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reback()" (confirm)="confirm()">
      <scope-screen [data]="isClosed" (selectComplelted)="tapped = $event" />
    </filter-frame>
  `,
})
export default class WitnessInspectionFilterComponent {
  /** The block of states. */
  readonly isClosed = { title: '状态', list: states() };
  tapped?: StateChoice;

  private readonly nav = inject(Navigator);

  /** 重置 */
  reback(): void {
    this.isClosed.list = states();
    // Without this, `confirm()` would still answer the choice tapped before the reset.
    this.tapped = undefined;
  }

  confirm(): void {
    Velmor.events.emit('selectComplelted', this.tapped);
    // With nothing tapped the answer is the first entry, 全部 with the id null, so whoever opened
    // the filter gets a choice in either case.
    this.nav.close(this.tapped ?? this.isClosed.list[0]);
  }
}
