/*
 * Shows the unit, team, liable person and recipients held by one choice object, and changes them
 * through pickers. The rows keep no copy of these values: the template reads them from the object
 * and a picker's answer is written back into it, so whoever passed it in sees the change. Team and
 * liable person depend on the unit, and without one their rows answer with a toast. In a review
 * the rows of unit and team are disabled, while the two for persons stay open to change.
 */
import { Component, Input, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import type { SupplyChoice } from './supply-choice';

/** The rows of a batch's unit, team and persons, each with its picker. */
@Component({
  selector: 'supply-rows',
  template: `
    <button class="field" [class.arrow]="!isReview" [disabled]="isReview" (click)="chooseCompany()">
      <span>责任单位</span>
      <span [class.placeholder]="!choice.singleUnit">{{ choice.unitName ?? '请选择' }}</span>
    </button>
    <button class="field" [class.arrow]="!isReview" [disabled]="isReview" (click)="chooseTeam()">
      <span>施工班组</span>
      <span [class.placeholder]="!choice.singleCon">{{ choice.singleCon?.name ?? (isReview ? '无' : '请选择') }}</span>
    </button>
    <button class="field arrow" (click)="chooseLiability()">
      <span>责任人</span>
      <span [class.placeholder]="!choice.persons.liabilityName">{{ choice.persons.liabilityName || '请选择' }}</span>
    </button>
    <button class="field arrow" (click)="chooseRelevant()">
      <span>抄送人</span>
      <span [class.placeholder]="!choice.persons.relevantName">{{ choice.persons.relevantName || '请选择' }}</span>
    </button>
  `,
})
export class SupplyRows {
  @Input({ required: true }) choice!: SupplyChoice;
  /** Unit and team stay as they are. */
  @Input() isReview = false;

  private readonly nav = inject(Navigator);

  chooseCompany(): void {
    const { choice } = this;
    // An empty answer leaves the unit undefined, which clears unit, team and liable person;
    // picking the present unit again changes nothing.
    this.pick('责任单位', choice.lists.supply_list, choice.singleUnit?.id).subscribe(([unit]) =>
      choice.chooseUnit(unit),
    );
  }

  chooseTeam(): void {
    const { choice } = this;
    if (!choice.singleUnit) return toast('请先选择责任单位');
    const { teams } = choice.singleUnit;
    if (!teams?.length) return toast('所选择责任单位暂无班组');
    this.pick('施工班组', teams, choice.singleCon?.id).subscribe(([team]) => (choice.singleCon = team));
  }

  chooseLiability(): void {
    const { choice } = this;
    if (!choice.singleUnit) return toast('请先选择责任单位');
    if (!choice.unitMembers.length) return toast('所选择责任单位暂无人员');
    this.pick('责任人', choice.unitMembers, choice.persons.liabilityId).subscribe(([one]) =>
      choice.chooseAnswerable(one),
    );
  }

  /**
   * Needs no unit, as the candidates come from the lists of all partners. Several may be picked,
   * and their numbers and names are stored joined by commas.
   */
  chooseRelevant(): void {
    const { choice } = this;
    this.pick('抄送人', choice.copyCandidates, choice.persons.relevantId, true).subscribe((all) =>
      choice.chooseRecipients(all),
    );
  }

  /** The picker leaves its marks on the records, so it gets copies. */
  private pick<Item extends SelectableItem>(
    title: string,
    items: Item[],
    selectIds?: string,
    muti = false,
  ): Observable<Item[]> {
    // The copies are shallow. What is picked is compared by id, since a copy is a different object
    // from the record in the lists.
    const data = items.map((item) => ({ ...item, checked: false }));
    return openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds, muti, isPop: true });
  }
}
