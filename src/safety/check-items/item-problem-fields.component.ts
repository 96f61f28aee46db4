/*
 * Lets the user fill in the unit, person, time limit, place and mark of one problem. Each chooser
 * reads `problem`, opens a picker, a tree or the drawing, and writes the answer back into the same
 * object. Two pairs depend on each other: a person is chosen from the members of the unit, and a
 * mark is set within the region. Changing the first of a pair therefore removes the second.
 */
import { Component, Input, inject, type OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, EMPTY, filter } from 'rxjs';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { packageDrawings, preferredDrawing } from '@app/map/drawing/find-drawing';
import { markProblem } from '@app/map/drawing/mark-problem';
import type { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { chooseRegion } from '@app/widgets/form/choose-region';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { TreePopup } from '@app/widgets/tree/tree-popup';
import type { ItemProblem } from './item-problem.model';
import type { LocalSafetyCheck } from './local-safety-check';
import { pickFrom } from './pick-from';

/** The rows that say who answers for an item's problem, until when, and where it lies. They write into `problem`. */
@Component({
  selector: 'item-problem-fields',
  imports: [ChoiceField, IonIcon, TimeLimitField],
  template: `
    <choice-field
      label="责任单位"
      [value]="problem.company?.aliasName || problem.company?.name"
      [isRequired]="true"
      (choose)="chooseCompany()"
    />
    <choice-field label="责任人" [value]="problem.liability?.name" (choose)="chooseLiability()" />
    <time-limit-field [(days)]="problem.timeLimit" [popup]="days" [isRequired]="needsTimeLimit" />
    <div class="place">
      <choice-field
        label="问题原位"
        placeholder="部位选择"
        [value]="problem.region?.name"
        [isRequired]="true"
        (choose)="openRegionSelect()"
      />
      @if (canMark) {
        <button class="mark" aria-label="标记位置" [class.missing]="!problem.value?.drawingId" (click)="setPos()">
          <ion-icon name="qv-mark" />
          {{ problem.value?.drawingId ? '已标记' : '未标记' }}
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      border-top: 1px solid var(--line);
    }
    .place {
      display: flex;
      border-top: 1px solid var(--line);
    }
    .place choice-field {
      flex: 1;
      min-width: 0;
    }
    .mark {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      width: 60px;
      border-left: 1px solid var(--line);
      color: var(--primary);
      font-size: 14px;
    }
    .missing {
      color: var(--amber);
    }
    ion-icon {
      font-size: 22px;
    }
  `,
  host: { class: 'list' },
})
export class ItemProblemFields implements OnInit {
  /**
   * Changed in place, with no output to tell of it: the parent sees the answers because it holds
   * the same object.
   */
  @Input({ required: true }) problem!: ItemProblem;
  @Input({ required: true }) local!: LocalSafetyCheck;
  /** The page's popups, which stand beside its `ion-content`. */
  @Input({ required: true }) tree!: TreePopup;
  @Input({ required: true }) days!: DaysSelectComponent;
  @Input() needsTimeLimit = false;

  private readonly nav = inject(Navigator);
  /**
   * Stays empty until the drawings have loaded, and also when loading fails; the button to mark
   * then shows only for a problem that has a mark already.
   */
  private drawings: RegionDrawing[] = [];

  ngOnInit(): void {
    packageDrawings(this.local).subscribe({ next: (drawings) => (this.drawings = drawings), error: notLoaded() });
  }

  get canMark(): boolean {
    const { region, value } = this.problem;
    // Without a region there is nothing to mark on, and `mark` relies on one being there. An
    // existing mark keeps the button even if no drawing is found for the region.
    return !!region && (!!value?.drawingId || !!preferredDrawing(this.drawings, region.id));
  }

  /** The person belongs to his unit, and goes with it. */
  chooseCompany(): void {
    // Held for the whole choice, so that the answer goes to the problem it was asked for even if
    // the input has changed meanwhile.
    const { problem } = this;
    this.local.constructionUser
      .findAll()
      .pipe(concatMap((units) => pickFrom(this.nav, '责任单位', units, problem.company?.id)))
      .subscribe({
        next: ([unit]) => {
          // Compares with the old unit, so it must run before the next line replaces that.
          // Confirming the same unit again keeps the person.
          if (unit?.id !== problem.company?.id) problem.liability = undefined;
          // Takes just the three fields of the model, which leaves out the picker's `checked` and
          // the unit's members. If no unit comes back, the company becomes undefined.
          problem.company = unit && { id: unit.id, name: unit.name, aliasName: unit.aliasName };
        },
        error: notLoaded(),
      });
  }

  chooseLiability(): void {
    const { problem } = this;
    if (!problem.company) return toast('请先选择责任单位');
    this.local.constructionUser
      .get(problem.company.id)
      .pipe(
        concatMap((unit) => {
          // The members are looked up at each choice. If the unit is not found or has none, a
          // toast says so, and EMPTY ends the stream without a value, so the present person stays.
          if (unit?.members?.length) return pickFrom(this.nav, '责任人', unit.members, problem.liability?.id);
          toast('所选择责任单位暂无人员');
          return EMPTY;
        }),
      )
      .subscribe({
        next: ([person]) => (problem.liability = person && { id: String(person.accountNumber), name: person.name }),
        error: notLoaded(),
      });
  }

  /** The mark lies on the drawing of its region, and goes with it. */
  openRegionSelect(): void {
    const { problem } = this;
    // Picking the region that is already set is filtered out below, so its mark survives and the
    // drawing does not open.
    chooseRegion(this.tree, this.local.regions.findAll(), { from: problem.region?.id })
      .pipe(filter(({ id }) => id !== problem.region?.id))
      .subscribe({
        next: (region) => {
          problem.region = region;
          // Cleared before marking begins: if the user leaves the drawing without a mark, none
          // remains from the former region.
          problem.value = undefined;
          this.mark();
        },
        error: notLoaded(),
      });
  }

  /**
   * Hands over the present mark, whereas a newly chosen region starts with none.
   */
  setPos(): void {
    this.mark(this.problem.value);
  }

  private mark(value?: ItemProblem['value']): void {
    const { problem, local } = this;
    // Both callers see to the region: `openRegionSelect` has just set it, and the button for
    // `setPos` shows only while `canMark` holds.
    const { id, name } = problem.region!;
    markProblem(this.nav, { value, drawing: value?.drawing, region: { id, name }, local }).subscribe({
      // Until a position comes, `value` keeps what it had, so leaving without one changes nothing.
      next: (position) => (problem.value = position),
      error: notLoaded(),
    });
  }
}
