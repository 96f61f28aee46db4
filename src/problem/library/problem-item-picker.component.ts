import { Component, EventEmitter, Output, ViewChild } from '@angular/core';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { toast } from '@app/core/toast';
import { BottomSheet } from '@app/widgets/dialog/bottom-sheet.component';
import type { LibraryStore } from './own-problem';
import type { ProblemItem, ProblemNode } from './problem-tree';
import { VelmorProblemSelectComponent } from './velmor-problem-select.component';

export interface LibraryProblem {
  library: LibraryRecord;
  target: ProblemItem;
}

/** Picks one problem from the whole library. A page keeps it beside `ion-content` and calls `open2`. */
@Component({
  selector: 'problem-item-picker',
  imports: [BottomSheet, VelmorProblemSelectComponent],
  template: `
    @if (isShow) {
      <bottom-sheet title="问题库" confirmText="确认" (dismiss)="close()" (confirm)="submit()" (click)="tapped($event)">
        <app-velmor-problem-select [data]="data" [problemsInput]="problem" [singleModel]="true" [local]="local" />
      </bottom-sheet>
    }
  `,
  styles: `
    app-velmor-problem-select {
      flex: 1;
    }
  `,
})
export class ProblemItemPickerComponent {
  @Output() readonly selects = new EventEmitter<LibraryProblem>();

  isShow = false;
  data: ProblemNode[] = [];
  problem: ProblemItem[] = [];
  local?: LibraryStore;

  @ViewChild(VelmorProblemSelectComponent) proItemSelect!: VelmorProblemSelectComponent;

  /** Shows the picker, with the problem chosen before. */
  open2(data: ProblemNode[], problem?: ProblemItem, local?: LibraryStore): void {
    this.data = data;
    this.problem = problem ? [problem] : [];
    this.local = local;
    this.isShow = true;
  }

  /** The library is the problem's own: the user may have walked on since he chose it. */
  submit(): void {
    const [target] = this.proItemSelect.getSelectProblems();
    if (!target?._lib) return toast('请选择问题');
    this.selects.emit({ library: target._lib, target });
    this.close();
  }

  close(): void {
    this.isShow = false;
  }

  protected tapped({ target }: Event): void {
    if ((target as Element).matches('.cover')) this.close();
  }
}
