/*
 * Lays out the choice rows for the responsible unit, person, copied persons and team, and passes
 * each tap on to the `ResponsibleChoice` it was given. The names shown are read from that object's
 * `info`, so the rows follow whatever its choose methods put there.
 */
import { Component, Input } from '@angular/core';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import type { ResponsibleChoice } from '@app/widgets/form/responsible-choice';

/** The rows of a problem form that say who answers for it. */
@Component({
  selector: 'responsible-fields',
  imports: [ChoiceField],
  template: `
    <choice-field
      label="责任单位"
      [value]="of.info.accountabilityUnitName"
      [isRequired]="needsUnit"
      (choose)="of.chooseCompany()"
    />
    @if (hasPersons) {
      <choice-field
        label="责任人"
        [value]="of.info.liabilityName"
        [isRequired]="needsPerson"
        (choose)="of.chooseLiability()"
      />
      <choice-field label="抄送人" [value]="of.info.relevantName" (choose)="of.chooseRelevant()" />
      <choice-field label="施工班组" [value]="of.info.teamName" (choose)="of.chooseTeam()" />
    }
  `,
  styles: `
    :host {
      display: block;
      margin-block: 12px;
    }
  `,
  host: { class: 'list' },
})
export class ResponsibleFields {
  /**
   * Shared with the parent; this component writes nothing to it.
   */
  @Input({ required: true }) of!: ResponsibleChoice;
  /** Without them there is only the unit. */
  @Input() hasPersons = true;
  @Input() needsUnit = true;
  /**
   * Has an effect only while `hasPersons` is true, since the person's row is not drawn otherwise.
   */
  @Input() needsPerson = false;
}
