/*
 * Shows for each control item its clause and the verdicts of the three parties. When inputs
 * change, `ngOnChanges` lists the supervisor's checks for the chooser and shows the first of them.
 * `show` then rebuilds the lines, and it is also the way to switch to another check.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { verdictOf } from '@app/measure/checks/party-fields';
import { BottomSheet } from '@app/widgets/dialog/bottom-sheet.component';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import { SelectListComponent } from '@app/widgets/tree/select-list.component';
import { PARTY_NAMES, partyRecords } from '../party-records';
import { clauseOf, type MatterMap, type TargetRow } from '../target-rows';

/**
 * An entry of the chooser. Its `id` is the check's position from 0, while the name counts from 1.
 */
interface Turn {
  id: number;
  name: string;
}

/** The parties' verdicts on the control items. The user chooses which of the supervisor's checks he reads. */
@Component({
  selector: 'acceptance-record-sheet',
  imports: [BottomSheet, IonIcon, SelectListComponent],
  templateUrl: './acceptance-record-sheet.component.html',
  styleUrl: '../sheet.css',
  styles: `
    th.selector {
      padding: 0;
    }
    .selector button {
      width: 100%;
      min-height: 44px;
      color: var(--primary);
    }
    thead th.number {
      width: 24px;
      white-space: normal;
    }
    thead th.party {
      width: 52px;
      padding-inline: 8px;
      white-space: normal;
    }
    .clause {
      min-width: 48px;
    }
    .clause:empty {
      min-width: 0;
      border-left-style: hidden;
    }
  `,
})
export class AcceptanceRecordSheetComponent implements OnChanges {
  @Input() matterMap?: MatterMap;
  /** The control items. */
  @Input() targetTransTListType1: TargetRow[] = [];
  @Input() maxNameLength = 1;

  /** The supervisor's checks, and the position of the one that is shown. */
  selectItem: Turn[] = [];
  currentItem = 0;
  lines: (TargetRow & { clause: string; verdicts: string[] })[] = [];

  protected readonly parties = PARTY_NAMES;
  /**
   * Every entry can be chosen.
   */
  protected readonly ctrl: SelectCtrl = { canSelect: () => true };
  /** Set while the user chooses. */
  protected chosen?: Turn[];

  ngOnChanges(): void {
    const checks = this.matterMap?.[EnterpriseType.Supervision] ?? [];
    // The second of three checks has the id 1 and the name 第2次/共3次.
    this.selectItem = checks.map((_, id) => ({ id, name: `第${id + 1}次/共${checks.length}次` }));
    // New inputs discard an earlier choice, whose position might not exist in the new map.
    this.show(0);
  }

  /**
   * Only the supervisor's column follows `check`; for the other parties `partyRecords` takes the
   * last check. A position that has no check gives dashes.
   */
  show(check: number): void {
    const { matterMap } = this;
    // Ends the choosing, whichever check was taken.
    this.chosen = undefined;
    this.currentItem = check;
    // A dash means that the party has no record of the item. A record for which `verdictOf` gives
    // no text counts as 不合格.
    this.lines = (matterMap ? this.targetTransTListType1 : []).map((row) => ({
      ...row,
      clause: clauseOf(row.target),
      verdicts: partyRecords(matterMap!, row.id, check).map((record) =>
        record ? verdictOf(record.result) || '不合格' : '-',
      ),
    }));
  }
}
