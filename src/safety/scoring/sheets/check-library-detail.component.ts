/*
 * Lets the user score one sheet of a task: tick problems, add new ones, and change an item's
 * deduction by buttons or keypad. Opening creates a `ScoreSheet`, whose items are sorted into
 * groups for the template. From then on the handlers pass each change to that sheet, which holds
 * the scores, while this page keeps the groups and the item being typed. Removing a problem and
 * leaving the page may ask for confirmation first.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, of, tap } from 'rxjs';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { ScoringItemKind } from '@app/api/v2/safety/safety-scoring.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { failureText } from '@app/widgets/sender';
import type { LocalSecMonth } from '../local-sec-month';
import { ScoreSheet, type SheetItem, type SheetProblem } from './score-sheet';
import { SheetItemComponent } from './sheet-item.component';

/**
 * The order here is the order on the screen. The last heading is a full-width space, which leaves
 * the line blank without making the text empty.
 */
const GROUPS = [
  { kind: ScoringItemKind.Guarantee, heading: '保证项目', hasTips: true },
  { kind: ScoringItemKind.General, heading: '一般项目' },
  { kind: ScoringItemKind.Other, heading: '\u3000' },
];

const TIPS =
  'JGJ59-2011要求检查分项内的保证项目必须都要检查，没有问题或者不涉及可以扣零分，但不可以甩项；一般项目如果没有涉及，可以做甩项处理。';

/** Scores one sheet of a task. */
@Component({
  selector: 'check-library-detail',
  imports: [IonButton, IonContent, IonFooter, IonIcon, KeyboardComponent, LoadState, PageHeader, SheetItemComponent],
  template: `
    <page-header [title]="item.name" (back)="close()" />
    <ion-content (click)="xClick()">
      @for (group of groups; track group.kind) {
        <div class="sub-title">
          {{ group.heading }}
          @if (group.hasTips) {
            <ion-button fill="clear" aria-label="评分说明" (click)="tips()">
              <ion-icon slot="icon-only" name="qv-tips" />
            </ion-button>
          }
        </div>
        @for (one of group.items; track one.id) {
          <sheet-item
            [item]="one"
            [isTyped]="one === target"
            (toggled)="$event.checked ? noSelect($event, one) : sheet.tick(one, $event)"
            (opened)="goto($event, one)"
            (added)="addProblem(one)"
            (minus)="sheet.minus(one)"
            (plus)="sheet.plus(one)"
            (typing)="target = one"
          />
        }
      }
      <load-state [of]="opened" [isEmpty]="!groups.length" empty="本评分表暂无检查项目" />
    </ion-content>
    @if (target) {
      <ion-footer><keyboard (key)="onKey($event)" /></ion-footer>
    }
  `,
})
export default class CheckLibraryDetailComponent implements OnInit {
  /** The task. */
  navData!: SpecialTaskGroup;
  /** The score sheet. */
  item!: Pick<LibraryCategory, 'id' | 'name'>;
  local!: LocalSecMonth;

  /**
   * Empty until the sheet has opened. The template takes an empty list as a sheet without items.
   */
  groups: ((typeof GROUPS)[number] & { items: SheetItem[] })[] = [];
  /** The item whose deduction the keypad types; without one it is hidden. */
  target?: SheetItem;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly roleType = inject(AuthService).getRoleType();

  /**
   * Runs on `load`, when the page data is set. `tap` fills the groups as the sheet passes through,
   * before the loader receives it.
   */
  readonly opened = loader(() => {
    const region = { id: this.navData.regionId, name: this.navData.regionName };
    // `memberId` is undefined when no user is present.
    const scorer = { region, roleType: this.roleType, memberId: Velmor.user?.enterprise.mid };
    return ScoreSheet.open(this.local, this.item.id, scorer).pipe(tap(({ items }) => this.show(items)));
  });

  /**
   * Usable once the sheet has opened. Before that it returns undefined despite its type, so code
   * that may run earlier has to read `opened.value` itself, as `close` does.
   */
  get sheet(): ScoreSheet {
    return this.opened.value!;
  }

  ngOnInit(): void {
    this.opened.load();
  }

  /**
   * A null key closes the keypad. Other keys go to the item being typed, which exists because the
   * template draws the keypad only while `target` is set.
   */
  onKey(key: string | null): void {
    if (key === null) this.xClick();
    else this.sheet.type(this.target!, key);
  }

  /** Hides the keypad. */
  xClick(): void {
    this.target = undefined;
  }

  /**
   * Unticks a problem in three steps: a question if points are recorded for it, the deletion
   * check, then the change to the sheet. The order matters, because `untick` must not run before
   * the check has passed.
   */
  noSelect(problem: SheetProblem, item: SheetItem): void {
    const question = () => this.dialogs.confirm('该问题项已打点，是否删除？', { isDestructive: true });
    // `of(true)` skips the question for a problem without records, but the check below still runs
    // for it.
    (this.sheet.hasRecords(item, problem) ? question() : of(true))
      .pipe(concatMap(() => this.sheet.checkDeletion(item, problem)))
      .subscribe({
        // Reached when the check emits. If it fails, the error branch shows a message and the
        // problem stays ticked.
        next: () => this.sheet.untick(item, problem),
        error: Velmor.error((failure) => toast(failureText(failure, '删除失败'))),
      });
  }

  /**
   * Text of blanks alone adds nothing, and other text is trimmed: ' 裂缝 ' is added as '裂缝'.
   */
  addProblem(item: SheetItem): void {
    openPicker(this.nav, 'TextEntryModalPage', { title: '其他问题' }).subscribe((text: string) => {
      if (text.trim()) this.sheet.addProblem(item, text.trim());
    });
  }

  goto(item: SheetProblem, library: SheetItem): void {
    // The wrapper object passed on is new, but `batch` and `matter` are the sheet's own, so what
    // is recorded on the next page reaches this sheet as well.
    const { batch, matter } = this.sheet;
    this.nav.push(() => import('./check-item-points.page'), {
      local: this.local,
      data: { batch, matter },
      item,
      library,
    });
  }

  tips(): void {
    this.dialogs.alert(TIPS, '提示', '确认');
  }

  /**
   * Serves the header's back button. It hides the keypad first, so that it is gone if the user
   * stays to go on scoring.
   */
  close(): void {
    this.xClick();
    const question = () =>
      this.dialogs.confirm('存在未打分的保证项目，是否继续录入？', { ok: '确认返回', cancel: '继续录入' });
    // The `?.` lets the user leave while the sheet is still loading or after it failed to open, in
    // which case nothing is asked.
    (this.opened.value?.lacksGuaranteeItem ? question() : of(true)).subscribe(() => this.nav.close());
  }

  /**
   * Sorts the items by kind and drops the groups left empty: with items of the kinds `Guarantee`
   * and `Other`, two groups remain and 一般项目 is not shown. An item whose `flags` equal none of the
   * three kinds appears in no group. The copies keep the constant `GROUPS` free of a sheet's
   * items.
   */
  private show(all: SheetItem[]): void {
    const groups = GROUPS.map((group) => ({ ...group, items: all.filter(({ flags }) => flags === group.kind) }));
    this.groups = groups.filter(({ items }) => items.length);
  }
}
