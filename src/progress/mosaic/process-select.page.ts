import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import type { Process } from './process-choice';

export type BoundProcess = Process & { buildingId?: string };

interface Branch {
  name: string;
  /** All processes below it. */
  gx: Process[];
  /** It is open. */
  disshow: boolean;
}

/** Answers any number of processes, and which of those that were bound to a building have been taken away. */
@Component({
  selector: 'process-select',
  imports: [
    ChoiceMark,
    EmptyState,
    IonButton,
    IonContent,
    IonIcon,
    PageHeader,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './process-select.page.html',
  styles: `
    .nav-tabs {
      flex: none;
    }
    .subgroup {
      padding-left: 29px;
    }
    .process {
      padding-left: 48px;
    }
  `,
})
export default class ProcessSelectComponent implements OnInit {
  title = '';
  /** Categories, whose subcategories hold the processes. */
  list: LibraryCategory[] = [];
  /** Those chosen before. */
  sel: BoundProcess[] = [];

  gxList: (Branch & { children: Branch[] })[] = [];
  selGx: BoundProcess[] = [];
  delGxs: { procedureId: string; buildingId: string }[] = [];
  showsTree = false;
  searchStr = '';

  private readonly nav = inject(Navigator);
  /** Each tap on the tree's tab closes or opens all of it in turn. */
  private disModal = true;

  ngOnInit(): void {
    this.selGx = [...this.sel];
    this.gxList = this.list.map((group) => {
      const children = (group.children ?? []).map(({ name, libraries }) => ({
        name,
        gx: libraries ?? [],
        disshow: false,
      }));
      return { name: group.name, children, gx: children.flatMap(({ gx }) => gx), disshow: false };
    });
  }

  changeTab(showsTree: boolean): void {
    this.showsTree = showsTree;
    if (showsTree) this.disModal = !this.disModal;
    for (const branch of this.gxList.flatMap((group) => [group, ...group.children])) branch.disshow = this.disModal;
  }

  libSell(branch: Branch): void {
    branch.disshow = !branch.disshow;
  }

  isChosen({ id }: Process): boolean {
    return this.selGx.some((chosen) => chosen.id === id);
  }

  /** Chooses a process of the tree, or takes it back. */
  sell(process: Process): void {
    const chosen = this.selGx.find(({ id }) => id === process.id);
    if (chosen) this.cancelGx(chosen);
    else this.selGx = [...this.selGx, process];
  }

  /** Takes away this very entry: the same process may be bound to several buildings. */
  cancelGx(entry: BoundProcess): void {
    const { id: procedureId, buildingId } = entry;
    const isKnown = this.delGxs.some((one) => one.procedureId === procedureId && one.buildingId === buildingId);
    if (buildingId && !isKnown) this.delGxs.push({ procedureId, buildingId });
    this.selGx = this.selGx.filter((other) => other !== entry);
  }

  clearGx(): void {
    for (const entry of this.selGx) this.cancelGx(entry);
  }

  dismiss(): void {
    this.nav.close({ selGxs: this.selGx, delGxs: this.delGxs });
  }
}
