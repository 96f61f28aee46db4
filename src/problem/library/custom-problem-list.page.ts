/*
 * Keeps one chosen item while the user browses a library's problems, and hands it back on
 * confirmation. A problem of the user's own is typed on a further page, built by `ownProblem`,
 * added to the library in memory and stored through `keepOwnProblem`. Adding it does not choose
 * it: the choice changes only by tapping a row.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { keepOwnProblem, ownProblem, type LibraryStore } from './own-problem';
import { isSame, type ProblemItem } from './problem-tree';

/** Picks one of a library's problems, to which the user may add his own. Answers it, also by the event "names". */
@Component({
  selector: 'custom-problem-list',
  imports: [ChoiceMark, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="选择问题">
      <ion-button (click)="establish()">确定</ion-button>
    </page-header>
    <ion-content>
      <div class="list">
        @for (item of addlist.targets; track item.id) {
          <button class="row" [class.selected]="isActive(item)" (click)="select(item)">
            <span class="text">{{ item.name }}</span>
            <choice-mark [checked]="isActive(item)" />
          </button>
        }
        <button class="row arrow" (click)="added()">自定义</button>
      </div>
    </ion-content>
  `,
})
export default class CustomProblemListPage {
  /** The library whose problems are listed. */
  addlist!: LibraryRecord;
  /**
   * Stays undefined until a row is tapped, unless the opener sets it to show an earlier choice.
   */
  selectItem?: ProblemItem;
  local?: LibraryStore;

  private readonly nav = inject(Navigator);

  select(item: ProblemItem): void {
    this.selectItem = item;
  }

  /**
   * Compared by `isSame` and not by reference, so an item that came from another copy of the
   * library can still be marked.
   */
  isActive(item: ProblemItem): boolean {
    return !!this.selectItem && isSame(this.selectItem, item);
  }

  /**
   * The event goes out before the page closes, with the same item as the answer. Both carry
   * undefined if nothing was chosen.
   */
  establish(): void {
    Velmor.events.emit('names', this.selectItem);
    this.nav.close(this.selectItem);
  }

  added(): void {
    // The library's first problem serves as the template for the new one; in an empty library
    // there is none.
    this.nav
      .push(() => import('./custom-problem-text.page'))
      .subscribe((text: string) => this.createProblem(this.addlist.targets?.[0], text));
  }

  createProblem(template: ProblemItem | undefined, text: string): void {
    const library = this.addlist;
    const target = ownProblem(library, text, template);
    // A new array replaces the old one on the library object itself, so the row appears at once
    // and others holding that library see it too.
    library.targets = [...(library.targets ?? []), target];
    // Nothing is stored before the subscription, which also routes a failure to `notSaved`.
    keepOwnProblem(this.local, library.id, target).subscribe({ error: notSaved() });
  }
}
