/*
 * Lets the user answer the items of one library and store them as stashed or submitted. Loading
 * opens the check, fetches the library and makes one item object per target. The item blocks, the
 * pickers and the problem page change these objects in place, and `save()` writes them all into
 * the opened check before it stores it. `check` and `library` are set when loading succeeds, so
 * saving depends on that.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, type Observable } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { CheckEditing } from '../../check-items/check-editing';
import type { OpenCheck } from '../../check-items/local-safety-check';
import { pickFrom } from '../../check-items/pick-from';
import { SaveMode, saveModeOf, type Attendee, type LocalSpecialCheck } from '../local-special-check';
import { SpecialCheckItemBlock } from './special-check-item.component';
import {
  Conclusion,
  photoGroups,
  readItems,
  refusalOf,
  writeItems,
  type SpecialCheckItem,
} from './special-check-items';

const PICKER_TITLE = '检查结论';

/** Answers the items of one library of a special check. */
@Component({
  selector: 'special-check-list-component',
  imports: [IonButton, IonContent, LoadState, PageHeader, SpecialCheckItemBlock],
  template: `
    <page-header [title]="item.name" (back)="editing.leave()">
      <ion-button [disabled]="!items.hasAnswer" (click)="save(modes.Stashed)">暂存</ion-button>
      <ion-button [disabled]="!items.hasAnswer" (click)="save(modes.Submitted)">保存</ion-button>
    </page-header>
    <ion-content>
      @for (one of items.value; track one.id) {
        <special-check-item
          [item]="one"
          [local]="local"
          (concluded)="segmentChanged($event, one)"
          (problemOpened)="goProblem(one)"
          (singleChoice)="selresponsibility(one)"
          (multipleChoice)="multiplechoice(one)"
        />
      }
      <load-state [of]="items" empty="暂无检查内容" />
    </ion-content>
  `,
})
export default class SpecialCheckListComponent implements OnInit {
  task!: SpecialCheckTask;
  local!: LocalSpecialCheck;
  /** The library. */
  item!: Pick<LibraryRecord, 'id' | 'name' | 'categoryId'>;
  matterAttendUsers?: Attendee[];

  /**
   * Loading waits for `ngOnInit`, because `task`, `local` and `item` have no values yet when the
   * fields are initialised.
   */
  readonly items = loader(() => this.initData(), []);
  /**
   * Takes a function for the same reason: `local` is still undefined at this point.
   */
  readonly editing = new CheckEditing(() => this.local);

  protected readonly modes = SaveMode;
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private check!: OpenCheck;
  private library!: LibraryRecord;

  ngOnInit(): void {
    this.items.load();
  }

  /** What was told of a problem stays until the check is saved: a tap on the wrong conclusion costs nothing. */
  segmentChanged(conclusion: string, item: SpecialCheckItem): void {
    item.passStatus = conclusion;
    if (conclusion === Conclusion.Problem) this.goProblem(item);
  }

  goProblem(item: SpecialCheckItem): void {
    // Hands over the item itself, so the page's save reaches the object in `items.value`. `opener`
    // lets the page keep an unfinished problem under the item's id, where `save()` looks for it.
    this.nav.push(() => import('./special-check-problem.page'), {
      item,
      local: this.local,
      opener: this.editing.changes,
    });
  }

  /** Asks for the one option of a single choice. */
  selresponsibility(item: SpecialCheckItem): void {
    const data = item.tags.map(({ id, name }) => ({ key: id, value: name }));
    // The stored answer is the option's name, so its key has to be looked up. With no answer yet
    // the key is undefined.
    const sel = data.find(({ value }) => value === item.value)?.key;
    openPicker(this.nav, 'OptionSelectPage', { title: PICKER_TITLE, data, sel }).subscribe(
      ({ value }) => (item.value = value),
    );
  }

  multiplechoice(item: SpecialCheckItem): void {
    // The chosen ids go in as one text, such as "2,12". Unlike the single choice, the item keeps
    // whole options, since their ids are what gets stored.
    pickFrom(this.nav, PICKER_TITLE, item.tags, item.selected.map(({ id }) => id).join(), true).subscribe(
      (options) => (item.selected = options),
    );
  }

  save(mode: number): void {
    const { local, library, check, items } = this;
    const { changes } = this.editing;
    // An unfinished problem blocks saving while the conclusion is still 有问题. Choosing another
    // conclusion lifts the block, though the draft remains.
    const isUnfinished = ({ id, passStatus }: SpecialCheckItem) =>
      passStatus === Conclusion.Problem && id in changes.unfinished;
    this.editing.save(
      (withPhotos) => {
        // Asked before `refusalOf` and in both modes: the item may still hold an earlier, complete
        // problem, which `refusalOf` would accept while newer input is pending.
        const item = items.value.find(isUnfinished);
        return item ? `[${item.name}]的问题尚未填完，请打开确认！` : refusalOf(items.value, mode, withPhotos);
      },
      () => {
        // Changes `check.matter` in memory first. `saveAnswers` then stores this same check, so
        // the order matters.
        writeItems(local, library, items.value, check.matter, mode);
        return local.saveAnswers(check);
      },
    );
  }

  private initData(): Observable<SpecialCheckItem[]> {
    const { local, task, item, matterAttendUsers } = this;
    // Emits once, when both sources have completed, so the items are never built from a check
    // without its library.
    return forkJoin([
      local.openCheck(task, this.auth.getRoleType(), matterAttendUsers),
      local.libraries.get(item.id),
    ]).pipe(
      map(([check, library]) => {
        // Thrown inside `map`, this reaches the loader as an error of the observable.
        if (!library) throw new Error(`The package has no library ${item.id}`);
        this.check = check;
        this.library = library;
        // The library counts as new while the matter holds no save mode for it.
        return this.editing.begin(readItems(local, library, check.matter), {
          of: library.id,
          isNew: !saveModeOf(check.matter, library.id),
          // The pattern covers the photos of all the library's items: for bid B and library L it
          // is "special-check-B-L-*".
          group: () => `${photoGroups(local, library)}*`,
        });
      }),
    );
  }
}
