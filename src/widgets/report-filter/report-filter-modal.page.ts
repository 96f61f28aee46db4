/*
 * Shows one picker, the one `type` names: a tree of places, a tree of libraries, or a searchable
 * list of members. ngOnInit builds the trees and loads the list for that kind alone. Taps then
 * gather in this page's own fields, and `sure` turns them into a FilterPaths and closes the page
 * with it.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Api } from '@app/api/api';
import type { EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '../form/choice-mark.component';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import type { TreeSelection } from '../tree/select-ctrl';
import { FilterKind, tittleMap } from './filter-pickers';
import { FilterTrees, type OnlyActive } from './filter-trees';
import { LoadedTree } from './loaded-tree.component';
import { copyOf, type FilterPaths } from './selection-path';

/** Picks places, libraries or members for a report's filter. Starts with nothing chosen. */
@Component({
  selector: 'sort-select',
  imports: [
    SlicePipe,
    IonButton,
    IonContent,
    IonFooter,
    ChoiceMark,
    LoadState,
    LoadedTree,
    MoreRows,
    PageHeader,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="tittleMap[type]">
      @if (type === Kind.Members) {
        <velmor-searchbar belowTitle (changed)="change($event)" />
      }
    </page-header>
    <ion-content class="plain">
      @switch (type) {
        @case (Kind.Regions) {
          <loaded-tree [of]="regions" [ctrl]="trees.regionsCtrl" [(selected)]="regionsSelected" />
        }
        @case (Kind.Libraries) {
          <loaded-tree [of]="libraries" [ctrl]="trees.targetsCtrl" [(selected)]="targetsSelected" />
        }
        @case (Kind.Members) {
          <div class="list">
            @for (member of members.value | slice: 0 : more.shown; track $index) {
              @let isChosen = chosenMembers.has(member.accountNumber);
              <button class="row" role="checkbox" [attr.aria-checked]="isChosen" (click)="toggle(member)">
                <span class="text">{{ member.name }}</span>
                <choice-mark [checked]="isChosen" [several]="true" />
              </button>
            }
          </div>
          <more-rows #more [of]="members.value.length" />
          <load-state [of]="members" />
        }
      }
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="sure()">确定</ion-button></ion-footer>
  `,
  styles: `
    loaded-tree {
      height: 100%;
    }
  `,
})
export default class ReportFilterModalPage implements OnInit {
  /**
   * Has to be set before ngOnInit, which reads it once to pick the list to load. The template
   * keeps reading it, so a later change would show a list that was not asked for.
   */
  type: FilterKind = FilterKind.Regions;
  /** The businesses whose libraries are offered. */
  batchType?: number | null;
  /**
   * Handed to the trees when they are built, so a change after ngOnInit does not reach them.
   */
  onlyActive: OnlyActive = 'always';

  trees!: FilterTrees;
  /**
   * The loaders read `trees`, `batchType` and `key` when they run, not here, which lets them be
   * fields although `trees` comes later.
   */
  readonly regions = loader(() => this.trees.regions(), []);
  readonly libraries = loader(() => this.trees.libraries(this.batchType), []);
  readonly members = loader(() => this.trees.members(this.key), []);
  regionsSelected: TreeSelection = [];
  targetsSelected: TreeSelection = [];
  /** By account number: who was chosen stays so through further searches. */
  readonly chosenMembers = new Map<string, EnterpriseMember>();

  protected readonly Kind = FilterKind;
  protected readonly tittleMap = tittleMap;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private key?: string;
  /**
   * Tells a list nobody touched from one where every tick was taken back.
   */
  private hasTappedMembers = false;

  ngOnInit(): void {
    // Before the load below, whose request goes through `trees`.
    this.trees = new FilterTrees(this.api, this.onlyActive);
    const lists = {
      [FilterKind.Regions]: this.regions,
      [FilterKind.Libraries]: this.libraries,
      [FilterKind.Members]: this.members,
    };
    lists[this.type].load();
  }

  change(key: string): void {
    // Set before the reload, since the request reads the key from the field.
    this.key = key;
    this.members.reload();
  }

  toggle(member: EnterpriseMember): void {
    this.hasTappedMembers = true;
    // `delete` is true only if the member was there, so one tap removes him and the next adds him.
    // The account number is the key because a new search may bring the same member as another
    // object.
    if (!this.chosenMembers.delete(member.accountNumber)) this.chosenMembers.set(member.accountNumber, member);
  }

  sure(): void {
    // Spreading 0 or false adds no key, so an untouched tree is absent from the answer. Members
    // ticked and then all unticked give `member: [[]]`, a path of one empty level, which
    // accountNumbers turns into ''.
    this.nav.close({
      ...(this.regionsSelected.length && { region: copyOf(this.regionsSelected) }),
      ...(this.targetsSelected.length && { targets: copyOf(this.targetsSelected) }),
      ...(this.hasTappedMembers && { member: [[...this.chosenMembers.values()]] }),
    } satisfies FilterPaths);
  }
}
