import { SlicePipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { tap, type Observable } from 'rxjs';
import { ChoiceMark } from '../form/choice-mark.component';
import { EmptyState } from '../loading/empty-state.component';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { PickerPage } from '../picker/picker.page';
import { preselected } from '../picker/preselected';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import type { Member, MemberSection, MemberUnit } from './member.model';

/** The groups and their people are one list, so that it renders in parts as a whole. */
interface Line {
  heading?: { kind: 'group' | 'unit'; text: string; of: { expand: boolean } };
  member?: Member;
}

/** Picks people by their units. `openPicker` knows it under several names, each with its own people. */
@Component({
  selector: 'member-picker',
  imports: [
    ChoiceMark,
    EmptyState,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    MoreRows,
    PageHeader,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './member-picker.page.html',
  styleUrl: './member-picker.page.css',
})
export default class MemberPickerPage extends PickerPage<Member> {
  override title = '选择人员';
  people!: Observable<MemberSection[]>;
  /** What tells one person from another. */
  idField: 'id' | 'accountNumber' = 'id';
  /** A tap on a phone number dials it. */
  canCall = false;

  search = '';
  sections: MemberSection[] = [];
  /** In the order in which they were picked. */
  memberSelectedItems: Member[] = [];
  /** 1 shows the people by units, 2 those who are picked. */
  currTab = 1;
  currProBoxExpand = true;
  lines: Line[] = [];
  /** Nobody is found, be his group open or closed. */
  isEmpty = true;
  readonly loaded = loader(() => this.people.pipe(tap((sections) => this.show(sections))));

  private readonly filter = new SearchFilterPipe();

  override ngOnInit(): void {
    this.loaded.load();
  }

  get hasBox(): boolean {
    return this.sections.some(({ isInBox }) => isInBox);
  }

  /** Who stands in several groups is picked in all of them. */
  override select(member: Member): void {
    const isPicked = !member.checked;
    const isSame = (other: Member) => String(other[this.idField]) === String(member[this.idField]);
    for (const other of this.data.filter(isSame)) other.checked = isPicked;
    this.memberSelectedItems = this.memberSelectedItems.filter((other) => !isSame(other));
    if (isPicked) this.memberSelectedItems.push(member);
  }

  override ok(): void {
    this.answer(this.memberSelectedItems);
  }

  openCurrProBox(): void {
    this.currProBoxExpand = !this.currProBoxExpand;
    for (const section of this.sections) if (section.isInBox) section.expand = this.currProBoxExpand;
    this.layOut();
  }

  /** Whether some group is closed. */
  isAll(): boolean {
    return this.sections.some(({ expand }) => !expand);
  }

  /** A tap on the open tab opens all groups, or closes them when all are open. */
  openAll(tab: number): void {
    if (tab !== this.currTab) {
      this.currTab = tab;
      return;
    }
    this.currProBoxExpand = this.isAll();
    for (const section of this.sections) section.expand = this.currProBoxExpand;
    this.layOut();
  }

  fold(group: { expand: boolean }): void {
    group.expand = !group.expand;
    this.layOut();
  }

  find(search: string): void {
    this.search = search;
    this.layOut();
  }

  private layOut(): void {
    this.isEmpty = !this.filter.transform(this.data, this.search).length;
    const linesOf = (unit: MemberUnit): Line[] => [
      ...(unit.name ? [{ heading: { kind: 'unit', text: unit.name, of: unit } } satisfies Line] : []),
      ...(unit.expand ? this.filter.transform(unit.members, this.search).map((member) => ({ member })) : []),
    ];
    this.lines = this.sections
      .filter(({ isInBox }) => !isInBox || this.currProBoxExpand)
      .flatMap((section): Line[] => [
        { heading: { kind: 'group', text: section.label, of: section } },
        ...(section.expand ? section.units.flatMap(linesOf) : []),
      ]);
  }

  private show(sections: MemberSection[]): void {
    this.sections = sections.filter(({ units }) => units.length);
    this.data = this.sections.flatMap(({ units }) => units.flatMap(({ members }) => members));
    // The page that asks may hand over the same records each time.
    for (const member of this.data) member.checked = false;
    for (const member of preselected(this.data, this.selectIds, ['accountNumber', this.idField]))
      if (!member.checked) this.select(member);
    this.layOut();
  }
}
