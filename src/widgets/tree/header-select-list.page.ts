/*
 * Shows one level of a tree at a time. The path in `temSelectLevel` decides which rows and title
 * appear and whether a tap opens or picks: a row lengthens the path, a tab above shortens it.
 * Picks are kept twice, as `$$selected` on the items for the rows and in `selected` for the chips
 * and the answer, so both must change together. `list`, `title` and `selected` have to be set
 * before `ngOnInit` runs.
 */
import { SlicePipe } from '@angular/common';
import { Component, ElementRef, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '../form/choice-mark.component';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import type { TreeItem } from './select-ctrl';
import { TreeChipsComponent } from './tree-chips.component';

interface HeaderItem extends TreeItem {
  children?: HeaderItem[];
  /** Picked, on the last level. */
  $$selected?: boolean;
}

const ROWS = 7;

/** Leads down a tree level by level, the way back standing above as tabs. Answers what is picked on the last level. */
@Component({
  selector: 'header-select-list',
  imports: [ChoiceMark, IonButton, IonContent, IonFooter, MoreRows, PageHeader, SlicePipe, TreeChipsComponent],
  template: `
    <page-header [title]="title[temSelectLevel.length]" [hasBack]="false">
      <ion-button startButtons (click)="nav.close()">取消</ion-button>
      <ion-button [disabled]="!selected.length" (click)="nav.close(selected)">确定</ion-button>
    </page-header>
    <div class="nav-tabs" #tabs>
      @for (item of temSelectLevel; track $index) {
        <button (click)="headerClick($index); more.restart()">{{ nameOf(item) }}</button>
      }
      <button class="active">{{ title[temSelectLevel.length] }}</button>
    </div>
    <ion-content>
      <div class="list">
        @for (item of modelList | slice: 0 : more.shown; track $index) {
          @if (isLeafLevel) {
            <button class="row" [class.selected]="item.$$selected" (click)="toggleSelect(item)">
              <span class="text">{{ nameOf(item) }}</span>
              <choice-mark [checked]="item.$$selected" [several]="true" />
            </button>
          } @else {
            <button class="row arrow" (click)="itemClick(item); more.restart()">
              <span class="text">{{ nameOf(item) }}</span>
            </button>
          }
        }
        @for (row of fillList; track $index) {
          <div class="row"></div>
        }
      </div>
      <more-rows #more [of]="modelList.length" />
    </ion-content>
    <ion-footer>
      <tree-chips [chips]="selected" (remove)="move($event)"></tree-chips>
    </ion-footer>
  `,
  styles: `
    tree-chips {
      display: block;
      max-height: 25vh;
      margin-bottom: var(--ion-safe-area-bottom, 0px);
      overflow-y: auto;
    }
  `,
})
export default class HeaderSelectListComponent implements OnInit {
  list: HeaderItem[] = [];
  /** What each level is called; the last one is picked from. */
  title: string[] = [];
  nameFild = 'name';
  /** What was picked before. */
  selected: HeaderItem[] = [];

  temSelectLevel: HeaderItem[] = [];

  protected readonly nav = inject(Navigator);
  @ViewChild('tabs') private readonly tabs?: ElementRef<HTMLElement>;

  get modelList(): HeaderItem[] {
    const parent = this.temSelectLevel.at(-1);
    return parent ? (parent.children ?? []) : this.list;
  }

  /** A short level still fills the screen with rows. */
  get fillList(): undefined[] {
    // Two items leave five empty rows. From seven items on, `Math.max` gives 0, as `Array` would
    // throw on a negative length.
    return Array(Math.max(0, ROWS - this.modelList.length)).fill(undefined);
  }

  get isLeafLevel(): boolean {
    // With three titles the last level shows once two items have been opened.
    return this.temSelectLevel.length === this.title.length - 1;
  }

  ngOnInit(): void {
    const ids = new Set(this.selected.map(({ id }) => id));
    // Earlier picks are matched by id and replaced by the records of `list`, because `move` later
    // compares by identity. The condition also writes the mark, so each leaf is set or cleared,
    // and a pick whose id is not on the last level is dropped.
    this.selected = this.leaves(this.list, this.title.length - 1).filter(
      (item) => (item.$$selected = ids.has(item.id)),
    );
  }

  nameOf(item: HeaderItem): unknown {
    return (item as Record<string, unknown>)[this.nameFild];
  }

  headerClick(position: number): void {
    // Drops the tapped item and those after it, which shows the level that it was opened from.
    // Position 0 leaves an empty path, and so the top level.
    this.goTo(this.temSelectLevel.slice(0, position));
  }

  itemClick(item: HeaderItem): void {
    this.goTo([...this.temSelectLevel, item]);
  }

  toggleSelect(item: HeaderItem): void {
    if (item.$$selected) return this.move(item);
    item.$$selected = true;
    // A new array rather than a push, so that the chips receive a changed input.
    this.selected = [...this.selected, item];
  }

  move(item: HeaderItem): void {
    item.$$selected = false;
    this.selected = this.selected.filter((other) => other !== item);
  }

  private goTo(path: HeaderItem[]): void {
    this.temSelectLevel = path;
    // Waits for the new tab to be drawn; until then `scrollWidth` is still that of the old path.
    setTimeout(() => this.tabs?.nativeElement.scrollTo({ left: this.tabs.nativeElement.scrollWidth }));
  }

  private leaves(items: HeaderItem[], levels: number): HeaderItem[] {
    // Goes down `levels` steps: with three titles that is 2, which gives the grandchildren of the
    // top items. A branch that ends earlier adds nothing.
    return levels > 0 ? items.flatMap(({ children }) => this.leaves(children ?? [], levels - 1)) : items;
  }
}
