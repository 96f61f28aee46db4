/*
 * Lets the user pick processes from grouped categories and returns the picks as the answer of the
 * page. `list` and `sel` must be set before `ngOnInit`, which flattens the subcategories of each
 * category into `gx` and works on a copy of the earlier choice. Nothing is handed over until
 * `dismiss` closes the page with `selGx`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { Process } from './process-choice';

const MOST = 4;

type Group = LibraryCategory & { gx: Process[] };

/** Answers up to four processes, in the order in which they were chosen. Going back answers nothing. */
@Component({
  selector: 'process-filter',
  imports: [ChoiceMark, EmptyState, IonButton, IonContent, NgTemplateOutlet, PageHeader],
  templateUrl: './process-filter.page.html',
  styles: `
    .nav-tabs {
      flex: none;
    }
    .sub-title {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
  `,
})
export default class ProcessFilterComponent implements OnInit {
  /** Categories, whose subcategories hold the processes. */
  list: LibraryCategory[] = [];
  /** Those chosen before. */
  sel: Process[] = [];

  groups: Group[] = [];
  selGx: Process[] = [];
  /** Without one the chosen processes are shown. */
  currentTab?: Group;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.groups = this.list.map((group) => ({
      ...group,
      gx: group.children.flatMap(({ libraries }) => libraries ?? []),
    }));
    this.selGx = [...this.sel];
    // An earlier choice is shown first. With neither a choice nor a group this stays undefined
    // too.
    this.currentTab = this.selGx.length ? undefined : this.groups[0];
  }

  isChosen({ id }: Process): boolean {
    // Compared by id, since a saved choice may consist of other objects than those in `list`.
    return this.selGx.some((chosen) => chosen.id === id);
  }

  /** Chooses a process, or takes it back. */
  sell(process: Process): void {
    // Taking back is tested first, so it still works with four chosen; a fifth process is refused
    // with a toast.
    if (this.isChosen(process)) this.selGx = this.selGx.filter(({ id }) => id !== process.id);
    else if (this.selGx.length < MOST) this.selGx = [...this.selGx, process];
    else this.dialogs.toast('一次仅能显示四种工序', 2000);
  }

  clearGx(): void {
    this.selGx = [];
  }

  dismiss(): void {
    // An empty list is an answer as well, unlike going back.
    this.nav.close(this.selGx);
  }
}
