/*
 * Builds the sections to be graded from the libraries, the level and the project when the page
 * opens, then lets the user fill them in by text, by target or from a list of choices. Each
 * handler writes into the `value` of the group it is given, and closing hands `values` to the
 * opener. No request is sent from here.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { DangerousProject } from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { matchTarget } from './conditions';
import { gradeOf, GradeTargetKind, gradingSections, type GradeGroup, type GradeSection } from './grade-sections';

/** The `flags` of an item of further information. */
const ItemInput = { Text: 1, Date: 2, Choice: 4 } as const;

/** Grades a sub-project for one level. Going back answers with `{ values }`; the record itself stays as it is. */
@Component({
  selector: 'statistic-rank-select',
  imports: [ChoiceMark, DateField, EmptyState, FormsModule, IonContent, PageHeader],
  templateUrl: './statistic-rank-select.component.html',
})
export default class StatisticRankSelectComponent implements OnInit {
  libraries: LibraryRecord[] = [];
  /** `GradeType` */
  type!: number;
  value!: DangerousProject;

  values: GradeSection[] = [];

  protected readonly kind = GradeTargetKind;
  protected readonly input = ItemInput;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    // `Number` lets a level that arrives as the text "2" count as 2.
    this.values = gradingSections(this.libraries, Number(this.type), this.value);
  }

  /**
   * `situation` is assigned last, so the text stays exactly as typed, whatever the matched target
   * brings with its grade.
   */
  changeTarget(text: string, { targets, value }: GradeGroup): void {
    Object.assign(value, gradeOf(matchTarget(targets, text)), { situation: text });
  }

  /** Chooses a target. */
  changeTargetType1(target: LibraryTarget, { value }: GradeGroup): void {
    Object.assign(value, gradeOf(target), { situation: target.name });
  }

  /**
   * The choices are the comma-separated parts of the first target's `extend`: "a,b" offers a and
   * b, and the chosen text itself becomes the situation. The group must have a target, because
   * destructuring the first of an empty list throws.
   */
  chooseInformation({ targets: [{ name, extend }], value }: GradeGroup): void {
    const choices = (extend ?? '').split(',').map((text) => ({ text, value: text }));
    this.dialogs.choose(choices, name).subscribe((choice) => (value.situation = choice));
  }

  close(): void {
    this.nav.close({ values: this.values });
  }
}
