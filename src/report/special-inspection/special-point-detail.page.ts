import { Component, type OnInit } from '@angular/core';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { POINT_DETAIL_PARTS, SpecialPointDetail } from './special-point-detail';

/** A point of a check item, for one of its targets. */
@Component({
  selector: 'special-point-detail',
  imports: [POINT_DETAIL_PARTS],
  templateUrl: './special-point-detail.html',
})
export default class SpecialPointDetailPage extends SpecialPointDetail implements OnInit {
  /** The task. */
  bid!: string;
  tagValue?: SpecialExaminationPoint;
  checkTargets: Pick<LibraryTarget, 'id' | 'name'>[] = [];

  ngOnInit(): void {
    const { tagValue } = this;
    if (!tagValue) return;
    // A problem that the inspector named himself has its name for an id.
    const targetName = this.checkTargets.find(({ id }) => id === tagValue.targetId)?.name ?? tagValue.targetId;
    this.show(tagValue, this.bid, { targetName });
  }
}
